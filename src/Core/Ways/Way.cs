using System.Numerics;

namespace Core.Ways;

/// <summary>
/// A way of straight lines between corners, beginning at its start. If the goal can't be reached or is too far, the way leads to the
/// nearest place found and isn't complete. If there is no ground at the start, it has no corners.
/// </summary>
public sealed record Way(Vector3[] Corners, bool IsComplete)
{
    public static readonly Way None = new([], false);
}
