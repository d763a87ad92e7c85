namespace CitySim.Workshop;

/// <summary>A place where the ends of roads meet.</summary>
sealed record Junction(RoadSegmentCreator Settings, Vector3 Middle, List<End> Ends)
{
    /// <summary>Whether only one road ends here. Cars turn round, or disappear at the end of a one-way road.</summary>
    internal bool IsDeadEnd => Ends.Count == 1;
}
