namespace Veyra.World.Combat;

/// <summary>A hit that the client reports to the server, which calculates the damage.</summary>
public readonly record struct DamageInfo(ulong AttackEntityID, AttackerType AttackerType, int WeaponID, int CellIndex, Vector3 FirePosition,
    Vector3 HitPosition, int HitType, ulong HitEntityID, int BodyPart, int Distance)
{
    public int Damage { get; init; }

    public bool Execution { get; init; }
}
