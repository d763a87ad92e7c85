namespace CitySim.Npcs;

/// <summary>Where a controlled character should go and what to shoot at; null for none.</summary>
public struct NpcTargetComponent : IComponent
{
    public Vector3? MovementTargetPosition, ShootingTargetPosition;

    /// <summary>Distance in metres from the target position within which the character has arrived.</summary>
    public float AchieveDistance;
}
