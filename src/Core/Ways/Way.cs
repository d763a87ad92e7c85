using System.Numerics;

namespace Core.Ways;

/// Straight from corner to corner, the first being where it starts. When the goal can't be reached, or lies too far away,
/// it ends as near to it as was found, and isn't complete. Without any ground at the start it has no corners.
public sealed record Way(Vector3[] Corners, bool IsComplete)
{
    public static readonly Way None = new([], false);
}
