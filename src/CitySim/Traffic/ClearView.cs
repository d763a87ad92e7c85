using CitySim.Core;
using CitySim.Damage;

namespace CitySim.Traffic;

/// From the camera towards the car that the player drives. What waits right behind him, such as a bus at a red light, would fill his
/// picture: it isn't shown.
public readonly record struct ClearView(Vector3 Eye, Vector3 Way)
{
    /// Of the way to the middle of his car: up to its boot.
    public const float Share = 0.6f;

    /// Metres around what comes too near.
    const float Room = 0.25f;

    public static ClearView? From(Vector3 eye)
    {
        foreach (var marker in CarMarker.Running)
            if (marker.Faction == FactionType.Player)
                return new ClearView(eye, (marker.Transform.Position + Vector3.UnitY - eye) * Share);
        return null;
    }

    public bool IsBlockedBy(CarKind car, Vector3 position, Quaternion rotation)
    {
        var back = Quaternion.Conjugate(rotation);
        var from = Vector3.Transform(Eye - position, back) - car.Center;
        var way = Vector3.Transform(Way, back);
        var (enter, leave) = (0f, 1f);
        for (var axis = 0; axis < 3; axis++)
        {
            var half = car.Size[axis] / 2 + Room;
            var step = MathF.Abs(way[axis]) < 1e-5f ? 1e-5f : way[axis];
            var (first, second) = ((-half - from[axis]) / step, (half - from[axis]) / step);
            enter = MathF.Max(enter, MathF.Min(first, second));
            leave = MathF.Min(leave, MathF.Max(first, second));
        }
        return enter <= leave;
    }
}
