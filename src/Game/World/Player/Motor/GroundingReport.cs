using Engine.Physics;

namespace Veyra.World.Player;

/// <summary>The ground below the capsule, found in the last physics step.</summary>
public readonly record struct GroundingReport(bool FoundAnyGround, bool IsStableOnGround, Vector3 GroundNormal, Collider? GroundCollider);
