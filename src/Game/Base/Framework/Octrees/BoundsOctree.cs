using System.Numerics;
using Engine.Drawing;

namespace Veyra.Base.Framework;

/// <summary>An octree of boxes. Each object is stored once. Main thread only.</summary>
public sealed class BoundsOctree<T>(float initialWorldSize, Vector3 initialWorldPos, float minNodeSize, float loosenessVal)
    : Octree<T>(initialWorldSize, initialWorldPos, minNodeSize, loosenessVal)
{
    public void Add(T obj, Bounds objBounds) => AddBox(obj, objBounds);

    public bool Remove(T obj) => RemoveBox(obj, null, out _);

    /// <summary>Removes an object. This is faster than without the box, which must be the one that the object was added with.</summary>
    public bool Remove(T obj, Bounds objBounds) => RemoveBox(obj, objBounds, out _);

    public bool IsColliding(Bounds checkBounds) => Any(found => GetColliding(found, checkBounds));

    public bool IsColliding(Ray checkRay, float maxDistance = float.MaxValue) => Any(found => GetColliding(found, checkRay, maxDistance));

    /// <summary>Adds all objects whose box touches the given one to the list.</summary>
    public void GetColliding(List<T> collidingWith, Bounds checkBounds)
    {
        var query = new BoxQuery<T>(checkBounds, collidingWith);
        Visit(ref query);
    }

    public void GetColliding(List<T> collidingWith, Ray checkRay, float maxDistance = float.MaxValue)
    {
        var query = new RayQuery<T>(checkRay, maxDistance, 0, collidingWith);
        Visit(ref query);
    }

    public List<T> GetWithinFrustum(Camera cam)
    {
        var found = new List<T>();
        var query = new FrustumQuery<T>(cam.Frustum, found);
        Visit(ref query);
        return found;
    }

    public Bounds GetMaxBounds() => RootBounds;

    static bool Any(Action<List<T>> collect)
    {
        var found = ListPool<T>.Get();
        collect(found);
        var any = found.Count > 0;
        ListPool<T>.Release(found);
        return any;
    }
}
