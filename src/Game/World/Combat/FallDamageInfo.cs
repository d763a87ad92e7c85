namespace Veyra.World.Combat;

/// <summary>The damage of a fall. The height is in metres.</summary>
public readonly record struct FallDamageInfo(ulong EntityID, int Damage, Vector3 Position, float Speed, float Height);
