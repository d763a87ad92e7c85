namespace CitySim.Npcs;

/// Where somebody shall go and at what he shall shoot, if at anything.
public struct NpcTargetComponent : IComponent
{
    public Vector3? MovementTargetPosition, ShootingTargetPosition;

    /// Metres from it at which he has arrived.
    public float AchieveDistance;
}
