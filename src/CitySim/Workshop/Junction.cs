namespace CitySim.Workshop;

/// <summary>A place where the ends of roads meet.</summary>
sealed record Junction(RoadSegmentCreator Settings, Vector3 Middle, List<End> Ends)
{
    /// <summary>Whether only one road ends here. Cars turn round, or disappear at the end of a one-way road.</summary>
    internal bool IsDeadEnd => Ends.Count == 1;

    /// <summary>The ends in counterclockwise order.</summary>
    internal IEnumerable<End> Round => Ends.OrderBy(end => SideOf(end) is var side ? MathF.Atan2(side.Y, side.X) : 0);

    /// <summary>Returns the direction from the middle to an end.</summary>
    internal Vector2 SideOf(End end) => end.Place - new Vector2(Middle.X, Middle.Z) is var way && way.Length() > 0.1f
        ? Vector2.Normalize(way) : end.Outward;
}
