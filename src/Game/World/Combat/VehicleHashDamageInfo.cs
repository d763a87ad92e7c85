namespace Veyra.World.Combat;

/// A crash of a vehicle, and what it does to both. 0 is nobody; without a human the mode is -1.
public readonly record struct VehicleHashDamageInfo(ulong SelfEntity, ulong TargetEntity, int SelfDamage, int TargetDamage,
    Vector3 HitPosition,
    float Speed, int StrikeMode, Vector3 HitDirection);
