using CitySim.Core;
using CitySim.Damage;

namespace CitySim.Traffic;

/// <summary>
/// The line of sight from the camera to the player's car. Traffic that blocks it, such as a bus right behind the player, isn't drawn.
/// </summary>
public readonly record struct ClearView(Vector3 Eye, Vector3 Way)
{
    /// <summary>Share of the way to the middle of the player's car that has to be free; it ends at the boot.</summary>
    public const float Share = 0.6f;

    /// <summary>Margin in metres around other cars.</summary>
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
