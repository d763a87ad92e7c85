namespace Veyra.World.Interaction;

/// <summary>The area in front of a lift. Objects in the scene mark where the player waits and where the camera is.</summary>
public sealed class ElevatorTrigger : PlayerArea
{
    public Transform? PlayerTarget, CameraTarget;

    /// <summary>Maximum angle in degrees between the player's direction and the lift.</summary>
    public float FacingTolerance = 60;

    /// <summary>Returns true if the player faces the lift. Height is ignored.</summary>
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
