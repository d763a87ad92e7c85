namespace Veyra.Play.Map;

/// <summary>
/// Finds the shortest ways to a destination. The search runs once for all points; afterwards a way from any place costs almost nothing.
/// </summary>
public sealed class WaysTo
{
    const int Arrived = -1;

    /// <summary>Distance in metres from the middle of a street to the outer edge of its pavement.</summary>
    const float StreetSide = 15;

    /// <summary>Distance in metres from the middle of a runway to the edge of its airfield.</summary>
    const float Airfield = 48;

    /// <summary>Distance in metres from the middle of a runway within which there are no hangars.</summary>
    const float Apron = 26.5f;

    /// <summary>Height in metres below which a player is on the water, because no street is as low.</summary>
    const float Shore = -0.8f;

    readonly StreetNet streets;
    readonly Vector3 goal;
    readonly (int From, int To, Vector2 Place) last;

    /// <summary>Distance in metres from the destination to the nearest street.</summary>
    readonly float beyond;

    /// <summary>Distance in metres from each point to the destination.</summary>
    readonly float[] rest;
    /// <summary>For each point, the index of the next one on the way.</summary>
    readonly int[] next;

    /// <summary>Sections that the way can use.</summary>
    readonly int[] stretches;

    public WaysTo(StreetNet streets, Vector3 goal, bool isOnFoot = false)
    {
        stretches = isOnFoot ? [.. streets.Stretches, .. streets.Paths] : streets.Stretches;
        this.streets = streets;
        last = StreetAt(new Vector2(goal.X, goal.Z), out beyond);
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
        var (from, to, entry) = StreetAt(here, out var aside);
        points.Add(start);
        // Uses the straight line if the streets would be a detour: on the water, and across parks.
        if (aside > StreetSide && (start.Y < Shore && beyond > StreetSide || Vector2.Distance(here, end) <= aside + beyond))
        {
            points.Add(goal);
            return;
        }
        if (aside > StreetSide && beyond > StreetSide && RunwayAt(here) is { } runway && RunwayAt(end) is { } exit
            && (runway.From, runway.To) == (exit.From, exit.To))
        {
            // Leads around the hangars, but straight from one aeroplane to another.
            if (Vector2.Distance(here, runway.Place) > Apron)
                points.Add(On(runway.Place));
            if (Vector2.Distance(end, exit.Place) > Apron)
                points.Add(On(exit.Place));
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

    /// <summary>
    /// Returns the street on which a way from or to a place begins, and the point there. This is the nearest one, except on the ground
    /// before hangars, where it is the one nearest to the runway: hangars are in the way to others.
    /// </summary>
    /// <param name="distance">Distance in metres to the nearest street.</param>
    (int From, int To, Vector2 Place) StreetAt(Vector2 place, out float distance)
    {
        var nearest = streets.Nearest(place, stretches);
        distance = Vector2.Distance(place, nearest.Place);
        return distance > StreetSide && RunwayAt(place) is { } runway && Vector2.Distance(place, runway.Place) < Apron
            ? streets.Nearest(runway.Place, stretches) : nearest;
    }

    /// <summary>Returns the runway of the airfield around a place and the nearest point on it, or null outside of airfields.</summary>
    (int From, int To, Vector2 Place)? RunwayAt(Vector2 place) => streets.Runways.Length > 0
        && streets.Nearest(place, streets.Runways) is var runway && Vector2.Distance(place, runway.Place) < Airfield ? runway : null;

    static Vector3 On(Vector2 place) => new(place.X, 0, place.Y);

    float Through(int place, Vector2 start) => Vector2.Distance(streets.Places[place], start) + rest[place];

    /// <summary>Checks all sections once. Returns false if no way has become shorter.</summary>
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
