namespace CitySim.Workshop;

/// Where ends of roads meet.
sealed record Junction(RoadSegmentCreator Settings, Vector3 Middle, List<End> Ends)
{
    /// Where a single road ends, and cars vanish.
    internal bool IsDeadEnd => Ends.Count == 1;
}
