using CitySim.Core;

namespace CitySim.Crowd;

/// Leads round a box on the ground, in its own space: to its right and ahead. Half is half its size; so near nobody comes willingly.
struct WayAround(Vector2 half)
{
    /// Metres from a corner to who walks past it: others may push him a little.
    const float Room = 0.3f;

    /// Metres by which a way counts as longer that leads past the front of a car, which couldn't drive on, and through something else.
    const float PastFront = 4, Through = 25;

    /// A bit for each corner where something else stands.
    internal int TakenCorners;

    /// From the rear left one on, clockwise.
    internal readonly Vector2 CornerAt(int corner) =>
        (half + new Vector2(Room)) * new Vector2(corner < 2 ? -1 : 1, corner is 1 or 2 ? 1 : -1);

    internal readonly bool Holds(Vector2 place) => half - Vector2.Abs(place) is { X: > 0, Y: > 0 };

    internal readonly float DistanceTo(Vector2 place) => Vector2.Distance(place, Vector2.Clamp(place, -half, half));

    /// The nearest place beside it for somebody within.
    internal readonly Vector2 Out(Vector2 from, float room = 0.01f)
    {
        var gap = half - Vector2.Abs(from) + new Vector2(room);
        return from + (gap.X < gap.Y ? new Vector2(MathF.CopySign(gap.X, from.X), 0) : new Vector2(0, MathF.CopySign(gap.Y, from.Y)));
    }

    /// The first corner on the shortest way.
    internal readonly Vector2 FirstCorner(Vector2 from, Vector2 to)
    {
        var (best, shortest) = (to, float.PositiveInfinity);
        for (var corner = 0; corner < 4; corner++)
            for (var turn = 1; turn <= 3; turn += 2)
                if (!IsOnWay(from, CornerAt(corner))
                    && Vector2.Distance(from, CornerAt(corner)) + LengthFrom(corner, turn, to) is var length
                    && length < shortest)
                    (best, shortest) = (CornerAt(corner), length);
        return best;
    }

    readonly float LengthFrom(int corner, int turn, Vector2 to)
    {
        var length = CostOf(corner);
        for (var i = 0; i < 3 && IsOnWay(CornerAt(corner), to); i++)
        {
            var next = corner + turn & 3;
            length += Vector2.Distance(CornerAt(corner), CornerAt(next)) + CostOf(next)
                + (corner is 1 or 2 && next is 1 or 2 ? PastFront : 0);
            corner = next;
        }
        return length + Vector2.Distance(CornerAt(corner), to);
    }

    readonly float CostOf(int corner) => (TakenCorners >> corner & 1) * Through;

    /// Whether a straight way leads through it.
    internal readonly bool IsOnWay(Vector2 from, Vector2 to) => GroundBox.IsOnWay(half, from, to);
}
