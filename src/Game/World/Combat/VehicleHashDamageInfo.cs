namespace Veyra.World.Combat;

/// <summary>
/// A vehicle's collision and its damage to both sides. An entity of 0 means none. The strike mode is -1 if no person was hit.
/// </summary>
public readonly record struct VehicleHashDamageInfo(ulong SelfEntity, ulong TargetEntity, int SelfDamage, int TargetDamage,
    Vector3 HitPosition,
    float Speed, int StrikeMode, Vector3 HitDirection);
