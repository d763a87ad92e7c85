using Engine.Physics;

namespace Veyra.World.Player;

/// What the last step found under the feet.
public readonly record struct GroundingReport(bool FoundAnyGround, bool IsStableOnGround, Vector3 GroundNormal, Collider? GroundCollider);
