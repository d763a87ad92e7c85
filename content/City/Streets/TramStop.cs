namespace City.Streets;

/// Before the lights of an avenue: an island between the rails and the outer lane, which the crosswalk leads over.
sealed record TramStop(Arm End)
{
    internal const float Length = 23, Width = 1.1f;

    /// From the middle of the road to that of the island, and from the line to the middle of the first half of the tram.
    const float Aside = 3.85f, BeforeLine = 6;

    /// Traffic drives against the arm.
    Vector2 Right => new(-End.Direction.Y, End.Direction.X);

    /// On the rails.
    internal Vector2 Track => At(End.StopCut + BeforeLine, Road.LaneWidth / 2);

    internal Vector2 Island => At(End.KerbCut + 1.4f + Length / 2, Aside);

    /// Where the crosswalk leads over it.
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
