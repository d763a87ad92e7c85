using CitySim.Core;

namespace CitySim.Crowd;

/// <summary>Everybody on foot at the start of the frame, sorted by grid squares, so that people can look around quickly.</summary>
public sealed class PeopleNearby
{
    /// <summary>
    /// Side of a grid square in metres. Nobody looks farther than half of it, so four squares contain all visible people.
    /// </summary>
    const float Side = 4.8f;

    /// <summary>Additional distance in metres that people keep from players and neighbours, who don't step aside themselves.</summary>
    const float RoomOfPlayer = 0.25f;

    /// <summary>Radius in metres around the centre of a talking group that nobody crosses.</summary>
    const float RoomOfGroup = 0.45f;

    /// <summary>Distance in metres within which a person touches a player.</summary>
    const float TouchesPlayer = 0.5f;

    /// <summary>Least distance in metres between people who wait side by side.</summary>
    const float Apart = 0.55f;

    /// <summary>Distance in metres to a player within which a person steps aside.</summary>
    const float Pushed = 0.7f;

    readonly GroundSquares<Someone> squares = new(Side);

    internal void Clear() => squares.Clear();

    internal void Add(in LocalTransform at, bool isPlayer) => squares.Add(at.Position, new Someone(at.Position,
        isPlayer ? RoomOfPlayer : 0, isPlayer, isPlayer ? Vector3.Transform(Vector3.UnitX, at.Rotation) : default));

    /// <summary>Adds a member of a group that talks around this place.</summary>
    internal void AddTalking(Vector3 middle) => squares.Add(middle, new Someone(middle, RoomOfGroup, false, default));

    internal void Sort() => squares.Sort();

    /// <summary>
    /// Returns how far a person should step aside (positive is to the right), which share of the speed remains, and an offset away from a
    /// player whom the person touches.
    /// </summary>
    internal (float Aside, float Free, Vector3 TooNear) Avoid(Vector3 place, Vector3 way, float foresight, float width)
    {
        var (aside, free, tooNear) = (0f, 1f, Vector3.Zero);
        foreach (ref readonly var someone in squares.Around(place, Side / 2))
        {
            var to = someone.Place - place;
            if (someone.IsPlayer && to.Length() is var distance and > 0.01f && distance < TouchesPlayer)
                tooNear = to with { Y = 0 } * (1 - TouchesPlayer / distance);
            var ahead = to.X * way.X + to.Z * way.Z;
            // People who aren't ahead are skipped, and so is the person who looks around, at distance 0.
            if (ahead < 0.05f || ahead > foresight)
                continue;
            var side = to.X * way.Z - to.Z * way.X;
            var room = width + someone.Room;
            if (MathF.Abs(side) > room || MathF.Abs(to.Y) > 1.5f)
                continue;
            var urgency = 1 - ahead / foresight;
            // The person moves away from the other side. If both meet head-on, both step to the right.
            aside += (side > 0.3f * room ? -1 : 1) * (1.3f - MathF.Abs(side) / room) * urgency * 1.6f;
            if (ahead < room && MathF.Abs(side) < room * 0.6f)
                // A person stops in front of a player instead of pushing them.
                free = MathF.Min(free, someone.IsPlayer ? 0 : MathF.Max(ahead / room, 0.4f));
        }
        return (Math.Clamp(aside, -1.5f, 1.5f), free, tooNear);
    }

    /// <summary>Returns an offset away from others who stand too near.</summary>
    internal Vector3 MakeRoom(Vector3 place)
    {
        var away = Vector3.Zero;
        foreach (ref readonly var someone in squares.Around(place, Side / 2))
            if (place - someone.Place is var from && from.Length() is var distance and > 0.01f and < Apart)
                away += from * (Apart / distance - 1);
        return away with { Y = 0 };
    }

    /// <summary>Returns the direction in which a person steps aside for a player, or zero if no player is that near.</summary>
    internal Vector3 GiveWay(Vector3 place)
    {
        foreach (ref readonly var someone in squares.Around(place, Side / 2))
            if (someone.IsPlayer && (place - someone.Place) with { Y = 0 } is var from && from.Length() is > 0.01f and < Pushed)
                return Vector3.Normalize(Vector3.Normalize(from)
                    + someone.Right * (Vector3.Dot(from, someone.Right) < 0 ? -1.5f : 1.5f));
        return default;
    }

    /// <summary>A person or group to avoid. <c>Room</c> is the additional distance to keep; <c>Right</c> is only set for players.</summary>
    readonly record struct Someone(Vector3 Place, float Room, bool IsPlayer, Vector3 Right);
}
