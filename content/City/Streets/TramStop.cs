namespace City.Streets;

/// <summary>
/// A tram stop before the traffic lights of an avenue: an island between the rails and the outer lane. The crosswalk leads over it.
/// </summary>
sealed record TramStop(Arm End)
{
    internal const float Length = 23, Width = 1.1f;

    /// <summary>Distance in metres from the middle of the road to that of the island.</summary>
    const float Aside = 3.85f;

    /// <summary>Distance in metres from the stop line to the middle of the tram's first half.</summary>
    const float BeforeLine = 6;

    /// <summary>Direction to the right of the traffic, which drives towards the junction.</summary>
    Vector2 Right => new(-End.Direction.Y, End.Direction.X);

    /// <summary>The place on the rails at which the tram stops.</summary>
    internal Vector2 Track => At(End.StopCut + BeforeLine, Road.LaneWidth / 2);

    internal Vector2 Island => At(End.KerbCut + 1.4f + Length / 2, Aside);

    /// <summary>The place at which the crosswalk leads over the island.</summary>
    internal Vector2 Crossing => At(End.KerbCut + 2.6f, Aside);

    internal static IEnumerable<TramStop> Of(StreetPlan plan) => Loops.Trams(plan).SelectMany(On);

    internal static IEnumerable<TramStop> On(List<Arm> loop)
    {
        var sinceLast = 0;
        foreach (var arm in loop)
        {
            if (++sinceLast < 4 || !arm.Road.IsAvenue || arm.Road.Points.Length > 2 || !arm.Other.Junction.HasLights
                || arm.Road.Length - arm.StopCut - arm.Other.StopCut < Length * 2)
                continue;
            sinceLast = 0;
            yield return new TramStop(arm.Other);
        }
    }

    Vector2 At(float away, float aside) => End.Junction.Place + End.Direction * away + Right * aside;
}
