/*
 * Helpers for boxes, grids and vectors. GetBounds is the one with a side effect: it turns and
 * scales its target for a moment while it measures.
 */
using System.Numerics;
using Engine;
using Engine.Drawing;

namespace Veyra.Gameplay.Extension;

public static class MathExtension
{
    /// Moved and scaled, not turned.
    public static Bounds GetWorldBounds(this Transform? transform, Bounds localBounds) =>
        transform == null ? localBounds : Bounds.Around(transform.ToWorld(localBounds.Center), localBounds.Size * transform.LocalScale);

    /// Around all that is drawn of it as it would stand unturned, seen from its own place.
    public static Bounds GetBounds(this Transform target, ICollection<MeshRenderer>? excludeRenders = null)
    {
        // Unturned and at scale one, the world boxes of the renderers line up with the target's
        // own axes. The old values are put back after measuring.
        var (rotation, scale) = (target.Rotation, target.LocalScale);
        (target.Rotation, target.LocalScale) = (Quaternion.Identity, Vector3.One);
        // Starts as a point at the target, so the result always includes its origin and has no
        // size when nothing is drawn.
        var bounds = new Bounds(target.Position, target.Position);
        var renderers = new List<MeshRenderer>();
        target.Object.GetAllInChildren(renderers);
        foreach (var renderer in renderers)
            if (excludeRenders?.Contains(renderer) != true)
                bounds = bounds.With(renderer.WorldBounds);
        (target.Rotation, target.LocalScale) = (rotation, scale);
        // With the target at 10, a box from 9 to 12 becomes -1 to 2.
        return new Bounds(bounds.Min - target.Position, bounds.Max - target.Position);
    }

    /// The nearest corner of a grid.
    public static Vector3 Grid(Vector3 gridSize, Vector3 position) => new(
        gridSize.X * MathF.Round(position.X / gridSize.X), gridSize.Y * MathF.Round(position.Y / gridSize.Y), gridSize.Z * MathF.Round(position.Z / gridSize.Z));

    public static Vector3 Clamp(Vector3 value, Vector3 min, Vector3 max) => Vector3.Clamp(value, min, max);

    /// <summary>
    /// Takes the hash of a random Guid, so the number may be negative.
    /// </summary>
    public static int GetUniqueID() => Guid.NewGuid().GetHashCode();
}
