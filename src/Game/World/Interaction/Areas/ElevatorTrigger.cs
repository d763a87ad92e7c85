namespace Veyra.World.Interaction;

/// Before a lift. Objects of its scene say where one waits for it, and from where that is seen.
public sealed class ElevatorTrigger : PlayerArea
{
    public Transform? PlayerTarget, CameraTarget;

    /// Degrees by which he may look past it.
    public float FacingTolerance = 60;

    /// Of what is offered, height doesn't count.
    public bool IsPlayerFacingTarget()
    {
        if (PlayerManager.PlayerTransform is not { } player || PlayerTarget.Alive() is not { } target)
            return false;
        var way = (target.Position - player.Position) with { Y = 0 };
        var ahead = player.Forward with { Y = 0 };
        var lengths = way.Length() * ahead.Length();
        return lengths < 1e-3f || MathF.Acos(Math.Clamp(Vector3.Dot(way, ahead) / lengths, -1, 1)) * Angles.ToDegrees < FacingTolerance;
    }
}
