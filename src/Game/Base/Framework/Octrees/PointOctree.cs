using System.Numerics;
using Engine.Drawing;

namespace Veyra.Base.Framework;

/// <summary>An octree of points that can move. Each object is stored once. Main thread only.</summary>
public sealed class PointOctree<T>(float initialWorldSize, Vector3 initialWorldPos, float minNodeSize)
    : Octree<T>(initialWorldSize, initialWorldPos, minNodeSize, looseness: 1) where T : notnull
{
    /// <summary>The position at which each object was last stored.</summary>
    public Dictionary<T, Vector3> NodePrevPosDict { get; set; } = [];

    public void Add(T obj, Vector3 objPos)
    {
        if (NodePrevPosDict.ContainsKey(obj))
            throw new ArgumentException($"{obj} is in the octree already.");
        if (AddBox(obj, new Bounds(objPos, objPos)))
            NodePrevPosDict[obj] = objPos;
    }

    public bool Remove(T obj) => NodePrevPosDict.TryGetValue(obj, out var position) && Remove(obj, position);

    public bool Remove(T obj, Vector3 objPos) => RemoveBox(obj, new Bounds(objPos, objPos), out _) && NodePrevPosDict.Remove(obj);

    /// <summary>Moves an object. Moves shorter than the minimum distance are ignored until they add up to it.</summary>
    public void Move(T obj, Vector3 objNewPos, float minimalMoveDistance)
    {
        if (!NodePrevPosDict.TryGetValue(obj, out var old)
            || Vector3.DistanceSquared(old, objNewPos) < minimalMoveDistance * minimalMoveDistance)
            return;
        if (Remove(obj, old))
            Add(obj, objNewPos);
    }

    public T[] GetNearby(Ray ray, float maxDistance)
    {
        var found = new List<T>();
        GetNearbyNonAlloc(ray, maxDistance, found);
        return [.. found];
    }

    /// <summary>Finds all objects within a distance of the ray's line. Clears the list first.</summary>
    public bool GetNearbyNonAlloc(Ray ray, float maxDistance, List<T> nearBy)
    {
        nearBy.Clear();
        var query = new RayQuery<T>(ray, float.MaxValue, maxDistance, nearBy);
        Visit(ref query);
        return nearBy.Count > 0;
    }

    public List<T> GetNearby(Vector3 position, float maxDistance)
    {
        var found = new List<T>();
        GetNearby(position, maxDistance, found);
        return found;
    }

    /// <summary>Adds all objects within a distance of the position to the list.</summary>
    public void GetNearby(Vector3 position, float maxDistance, List<T> ret)
    {
        var query = new NearQuery<T>(position, maxDistance, ret);
        Visit(ref query);
    }

    public bool GetNearbyNonAlloc(Vector3 position, float maxDistance, List<T> nearBy)
    {
        nearBy.Clear();
        GetNearby(position, maxDistance, nearBy);
        return nearBy.Count > 0;
    }

    public bool GetByBoundsNonAlloc(Bounds testBounds, List<T> res)
    {
        res.Clear();
        var query = new BoxQuery<T>(testBounds, res);
        Visit(ref query);
        return res.Count > 0;
    }

    public ICollection<T> GetAll() => [.. NodePrevPosDict.Keys];
}
