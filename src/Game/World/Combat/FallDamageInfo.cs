namespace Veyra.World.Combat;

/// What a fall of so many metres does to somebody.
public readonly record struct FallDamageInfo(ulong EntityID, int Damage, Vector3 Position, float Speed, float Height);
