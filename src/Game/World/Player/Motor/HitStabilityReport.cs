namespace Veyra.World.Player;

/// <summary>Whether the capsule can stand at a point of contact, and the normal of the surface there.</summary>
public struct HitStabilityReport
{
    public bool IsStable;
    public Vector3 Normal;
}
