using CitySim.Core;

namespace CitySim.Crowd;

/// Everybody on foot as he stood at the start of the frame, sorted by squares of the ground, for the many who look around.
public sealed class PeopleNearby
{
    /// Metres of a square. Nobody looks farther than half of it, so two by two hold all whom he sees.
    const float Side = 4.8f;

    /// A player has more room round him: he doesn't step aside himself, nor does a neighbour on his round. Nobody walks between those who talk.
    const float RoomOfPlayer = 0.25f, RoomOfGroup = 0.45f, TouchesPlayer = 0.5f;

    /// Metres between two who wait side by side, and from a player by whom somebody feels pushed.
    const float Apart = 0.55f, Pushed = 0.7f;

    readonly GroundSquares<Someone> squares = new(Side);

    internal void Clear() => squares.Clear();

    internal void Add(in LocalTransform at, bool isPlayer) => squares.Add(at.Position, new Someone(at.Position,
        isPlayer ? RoomOfPlayer : 0, isPlayer, isPlayer ? Vector3.Transform(Vector3.UnitX, at.Rotation) : default));

    /// One of those who stand around this place and talk.
    internal void AddTalking(Vector3 middle) => squares.Add(middle, new Someone(middle, RoomOfGroup, false, default));

    internal void Sort() => squares.Sort();

    /// How far to step aside, to the right above 0, and which share of the pace is left, for somebody who goes this way. TooNear leads away
    /// from a player whom he touches.
    internal (float Aside, float Free, Vector3 TooNear) Avoid(Vector3 place, Vector3 way, float foresight, float width)
    {
        var (aside, free, tooNear) = (0f, 1f, Vector3.Zero);
        foreach (ref readonly var someone in squares.Around(place, Side / 2))
        {
            var to = someone.Place - place;
            if (someone.IsPlayer && to.Length() is var distance and > 0.01f && distance < TouchesPlayer)
                tooNear = to with { Y = 0 } * (1 - TouchesPlayer / distance);
            var ahead = to.X * way.X + to.Z * way.Z;
            // Himself too: he isn't ahead.
            if (ahead < 0.05f || ahead > foresight)
                continue;
            var side = to.X * way.Z - to.Z * way.X;
            var room = width + someone.Room;
            if (MathF.Abs(side) > room || MathF.Abs(to.Y) > 1.5f)
                continue;
            var urgency = 1 - ahead / foresight;
            // Away from him, and when he is straight ahead, both to the right.
            aside += (side > 0.3f * room ? -1 : 1) * (1.3f - MathF.Abs(side) / room) * urgency * 1.6f;
            if (ahead < room && MathF.Abs(side) < room * 0.6f)
                // Nobody pushes a player.
                free = MathF.Min(free, someone.IsPlayer ? 0 : MathF.Max(ahead / room, 0.4f));
        }
        return (Math.Clamp(aside, -1.5f, 1.5f), free, tooNear);
    }

    /// Leads away from others who stand too near.
    internal Vector3 MakeRoom(Vector3 place)
    {
        var away = Vector3.Zero;
        foreach (ref readonly var someone in squares.Around(place, Side / 2))
            if (place - someone.Place is var from && from.Length() is var distance and > 0.01f and < Apart)
                away += from * (Apart / distance - 1);
        return away with { Y = 0 };
    }

    /// Where to step for somebody whom a player pushes: back and out of his way. Nowhere while nobody does.
    internal Vector3 GiveWay(Vector3 place)
    {
        foreach (ref readonly var someone in squares.Around(place, Side / 2))
            if (someone.IsPlayer && (place - someone.Place) with { Y = 0 } is var from && from.Length() is > 0.01f and < Pushed)
                return Vector3.Normalize(Vector3.Normalize(from)
                    + someone.Right * (Vector3.Dot(from, someone.Right) < 0 ? -1.5f : 1.5f));
        return default;
    }

    /// Room is what he has around him beyond that of others. Right is that of a player.
    readonly record struct Someone(Vector3 Place, float Room, bool IsPlayer, Vector3 Right);
}
