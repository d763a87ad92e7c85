using CitySim.Core;

namespace CitySim.Crowd;

/// <summary>
/// Finds the shortest way round a box on the ground. All places are in the box's space, to the right and ahead; <c>half</c> is half the
/// size of the box, including the distance that people keep.
/// </summary>
struct WayAround(Vector2 half)
{
    /// <summary>Distance in metres from a corner to people who walk past it.</summary>
    const float Room = 0.3f;

    /// <summary>Extra cost in metres of a way past the front of a car, which blocks it.</summary>
    const float PastFront = 4;

    /// <summary>Extra cost in metres of a corner where something else stands.</summary>
    const float Through = 25;

    /// <summary>Bit mask of the corners where something else stands.</summary>
    internal int TakenCorners;

    /// <summary>Returns the position of a corner. Corner 0 is at the rear left, and the others follow clockwise.</summary>
    internal readonly Vector2 CornerAt(int corner) =>
        (half + new Vector2(Room)) * new Vector2(corner < 2 ? -1 : 1, corner is 1 or 2 ? 1 : -1);

    internal readonly bool Holds(Vector2 place) => half - Vector2.Abs(place) is { X: > 0, Y: > 0 };

    internal readonly float DistanceTo(Vector2 place) => Vector2.Distance(place, Vector2.Clamp(place, -half, half));

    /// <summary>Returns the nearest point outside the box for a person inside it.</summary>
    internal readonly Vector2 Out(Vector2 from, float room = 0.01f)
    {
        var gap = half - Vector2.Abs(from) + new Vector2(room);
        return from + (gap.X < gap.Y ? new Vector2(MathF.CopySign(gap.X, from.X), 0) : new Vector2(0, MathF.CopySign(gap.Y, from.Y)));
    }

    /// <summary>Returns the first corner on the shortest way.</summary>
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

    /// <summary>Returns whether the straight way leads through the box.</summary>
    internal readonly bool IsOnWay(Vector2 from, Vector2 to) => GroundBox.IsOnWay(half, from, to);
}
