namespace CitySim.Crowd;

/// Everybody on foot as he stood at the start of the frame, sorted by squares of the ground, for the many who look around.
public sealed class PeopleNearby
{
    const float Cell = 4;

    /// A player has more room round him: he doesn't step aside himself.
    const float RoomOfPlayer = 0.25f, TouchesPlayer = 0.5f;

    readonly List<(long Key, Vector3 Place, bool IsPlayer)> all = [];

    internal void Clear() => all.Clear();

    internal void Add(Vector3 place, bool isPlayer) => all.Add((KeyOf(place.X, place.Z), place, isPlayer));

    internal void Sort() => all.Sort(static (a, b) => a.Key.CompareTo(b.Key));

    /// How far to step aside, to the right above 0, and which share of the pace is left, for somebody who goes this way. TooNear leads away
    /// from a player whom he touches.
    internal (float Aside, float Free, Vector3 TooNear) Avoid(Vector3 place, Vector3 way, float foresight, float width)
    {
        var (aside, free, tooNear) = (0f, 1f, Vector3.Zero);
        for (var x = -1; x <= 1; x++)
            for (var z = -1; z <= 1; z++)
            {
                var key = KeyOf(place.X + x * Cell, place.Z + z * Cell);
                for (var i = FirstOf(key); i < all.Count && all[i].Key == key; i++)
                {
                    var (_, other, isPlayer) = all[i];
                    var to = other - place;
                    if (isPlayer && to.Length() is var distance and > 0.01f && distance < TouchesPlayer)
                        tooNear = to with { Y = 0 } * (1 - TouchesPlayer / distance);
                    var ahead = to.X * way.X + to.Z * way.Z;
                    // Himself too: he isn't ahead.
                    if (ahead < 0.05f || ahead > foresight)
                        continue;
                    var side = to.X * way.Z - to.Z * way.X;
                    var room = width + (isPlayer ? RoomOfPlayer : 0);
                    if (MathF.Abs(side) > room || MathF.Abs(to.Y) > 1.5f)
                        continue;
                    var urgency = 1 - ahead / foresight;
                    // Away from him, and when he is straight ahead, both to the right.
                    aside += (side > 0.3f * room ? -1 : 1) * (1.3f - MathF.Abs(side) / room) * urgency * 1.6f;
                    if (ahead < room && MathF.Abs(side) < room * 0.6f)
                        // Nobody pushes a player.
                        free = MathF.Min(free, isPlayer ? 0 : MathF.Max(ahead / room, 0.4f));
                }
            }
        return (Math.Clamp(aside, -1.5f, 1.5f), free, tooNear);
    }

    static long KeyOf(float x, float z) => (long)MathF.Floor(x / Cell) << 32 ^ (uint)(int)MathF.Floor(z / Cell);

    int FirstOf(long key)
    {
        var (low, high) = (0, all.Count);
        while (low < high)
        {
            var middle = (low + high) / 2;
            if (all[middle].Key < key)
                low = middle + 1;
            else
                high = middle;
        }
        return low;
    }
}
