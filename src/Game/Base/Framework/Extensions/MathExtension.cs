using System.Numerics;
using Engine.Drawing;

namespace Veyra.Base.Framework;

public static class MathExtension
{
    /// <summary>Returns a local box in world space. Its size follows the local scale, but not the rotation.</summary>
    public static Bounds GetWorldBounds(this Transform? transform, Bounds localBounds) => transform == null ? localBounds
        : Bounds.Around(transform.ToWorld(localBounds.Center), localBounds.Size * transform.LocalScale);

    /// <summary>
    /// Returns the box around all meshes of an object, relative to its position, as if it were neither rotated nor scaled.
    /// </summary>
    public static Bounds GetBounds(this SceneObject target, IReadOnlyCollection<MeshRenderer>? excludeRenders = null)
    {
        var transform = target.Transform;
        var (rotation, scale) = (transform.LocalRotation, transform.LocalScale);
        (transform.Rotation, transform.LocalScale) = (Quaternion.Identity, Vector3.One);
        var meshes = new List<MeshRenderer>();
        target.GetAllInChildren(meshes);
        var bounds = new Bounds(transform.Position, transform.Position);
        foreach (var mesh in meshes)
            if (excludeRenders?.Contains(mesh) != true && !mesh.WorldBounds.IsEmpty)
                bounds = bounds.With(mesh.WorldBounds);
        (transform.LocalRotation, transform.LocalScale) = (rotation, scale);
        return new Bounds(bounds.Min - transform.Position, bounds.Max - transform.Position);
    }

    /// <summary>Returns the nearest point of a grid. Points halfway between two go to the even one.</summary>
    public static Vector3 Grid(this Vector3 gridSize, Vector3 position) => gridSize * Vector3.Round(position / gridSize);

    public static Vector3 Clamp(this Vector3 value, Vector3 min, Vector3 max) => Vector3.Max(min, Vector3.Min(value, max));

    /// <summary>Returns a random number for objects that need an id of their own.</summary>
    public static int GetUniqueID() => Guid.NewGuid().GetHashCode();
}
