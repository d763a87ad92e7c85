namespace Veyra.World.Player;

/// Whether one can stand where the capsule touched, and how the surface lies there, its rounded edges left out.
public struct HitStabilityReport
{
    public bool IsStable;
    public Vector3 Normal;
}
