using Engine;

namespace Veyra.Gameplay.Modules.UI;

/// The shortest ways to one goal from everywhere. The streets are searched once; after that, a way is a walk from place to
/// place, which costs nothing while the player moves on.
public sealed class WaysTo
{
    const int Arrived = -1;

    readonly StreetNet _streets;
    readonly Vector3 _goal;
    readonly (int From, int To, Vector2 Place) _last;

    /// For each place, how far it still is, and where to go from there.
    readonly float[] _rest;
    readonly int[] _next;

    public WaysTo(StreetNet streets, Vector3 goal)
    {
        (_streets, _goal, _last) = (streets, goal, streets.Nearest(new Vector2(goal.X, goal.Z)));
        (_rest, _next) = (new float[streets.Places.Length], new int[streets.Places.Length]);
        Array.Fill(_rest, float.PositiveInfinity);
        foreach (var end in new[] { _last.From, _last.To })
            (_rest[end], _next[end]) = (Vector2.Distance(streets.Places[end], _last.Place), Arrived);
        while (Shorten())
        {
        }
    }

    public void AddWay(Vector3 start, List<Vector3> points)
    {
        var (from, to, entry) = _streets.Nearest(new Vector2(start.X, start.Z));
        points.Add(start);
        points.Add(On(entry));
        if ((from, to) != (_last.From, _last.To))
            for (var place = Through(from, entry) < Through(to, entry) ? from : to; place != Arrived; place = _next[place])
                points.Add(On(_streets.Places[place]));
        points.Add(On(_last.Place));
        points.Add(_goal);
    }

    static Vector3 On(Vector2 place) => new(place.X, 0, place.Y);

    float Through(int place, Vector2 start) => Vector2.Distance(_streets.Places[place], start) + _rest[place];

    /// Once along all stretches. False when that made no way shorter.
    bool Shorten()
    {
        var isShorter = false;
        for (var i = 0; i < _streets.Stretches.Length; i += 2)
        {
            var (a, b) = (_streets.Stretches[i], _streets.Stretches[i + 1]);
            isShorter |= GoFrom(a, b) | GoFrom(b, a);
        }
        return isShorter;
    }

    bool GoFrom(int place, int next)
    {
        if (Through(next, _streets.Places[place]) is var rest && rest >= _rest[place])
            return false;
        (_rest[place], _next[place]) = (rest, next);
        return true;
    }
}
