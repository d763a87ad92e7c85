namespace Veyra.World.Combat;

/// A hit of the local player: who, with what, from where, and whom he hit. The server works out what it does.
public readonly record struct DamageInfo(ulong AttackEntityID, AttackerType AttackerType, int WeaponID, int CellIndex, Vector3 FirePosition,
    Vector3 HitPosition, int HitType, ulong HitEntityID, int BodyPart, int Distance)
{
    public int Damage { get; init; }

    public bool Execution { get; init; }
}
