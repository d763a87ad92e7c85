namespace Veyra.Play.Map;

/// The shortest ways to one goal from everywhere. The streets are searched once; after that, a way is a walk from place to
/// place, which costs nothing while the player moves on.
public sealed class WaysTo
{
    const int Arrived = -1;

    /// Metres from the middle of a street to its last pavement.
    const float StreetSide = 15;

    /// No street lies so low: who is there swims or sits in a boat.
    const float Shore = -0.8f;

    readonly StreetNet streets;
    readonly Vector3 goal;
    readonly (int From, int To, Vector2 Place) last;

    /// For each place, how far it still is, and where to go from there.
    readonly float[] rest;
    readonly int[] next;

    /// <summary>The stretches that may be used.</summary>
    readonly int[] stretches;

    public WaysTo(StreetNet streets, Vector3 goal, bool isOnFoot = false)
    {
        stretches = isOnFoot ? [.. streets.Stretches, .. streets.Paths] : streets.Stretches;
        last = streets.Nearest(new Vector2(goal.X, goal.Z), stretches);
        this.streets = streets;
        this.goal = goal;
        rest = new float[streets.Places.Length];
        next = new int[streets.Places.Length];
        Array.Fill(rest, float.PositiveInfinity);
        foreach (var end in new[] { last.From, last.To })
        {
            rest[end] = Vector2.Distance(streets.Places[end], last.Place);
            next[end] = Arrived;
        }
        while (Shorten())
        {
        }
    }

    public void AddWay(Vector3 start, List<Vector3> points)
    {
        var here = new Vector2(start.X, start.Z);
        var end = new Vector2(goal.X, goal.Z);
        var (from, to, entry) = streets.Nearest(here, stretches);
        points.Add(start);
        // No street leads from one place on the water to another, and across a park they would only lead away.
        var (aside, beyond) = (Vector2.Distance(here, entry), Vector2.Distance(last.Place, end));
        if (aside > StreetSide && (start.Y < Shore && beyond > StreetSide || Vector2.Distance(here, end) <= aside + beyond))
        {
            points.Add(goal);
            return;
        }
        points.Add(On(entry));
        if ((from, to) != (last.From, last.To))
            for (var place = Through(from, entry) < Through(to, entry) ? from : to; place != Arrived; place = next[place])
                points.Add(On(streets.Places[place]));
        points.Add(On(last.Place));
        points.Add(goal);
    }

    static Vector3 On(Vector2 place) => new(place.X, 0, place.Y);

    float Through(int place, Vector2 start) => Vector2.Distance(streets.Places[place], start) + rest[place];

    /// Once along all stretches. False when that made no way shorter.
    bool Shorten()
    {
        var isShorter = false;
        for (var i = 0; i < stretches.Length; i += 2)
        {
            var (a, b) = (stretches[i], stretches[i + 1]);
            isShorter |= GoFrom(a, b) | GoFrom(b, a);
        }
        return isShorter;
    }

    bool GoFrom(int place, int next)
    {
        if (Through(next, streets.Places[place]) is var rest && rest >= this.rest[place])
            return false;
        this.rest[place] = rest;
        this.next[place] = next;
        return true;
    }
}
