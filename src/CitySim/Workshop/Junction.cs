namespace CitySim.Workshop;

/// Where ends of roads meet.
sealed record Junction(RoadSegmentCreator Settings, Vector3 Middle, List<End> Ends)
{
    /// Where a single road ends: cars turn back, or vanish at the end of a one-way road.
    internal bool IsDeadEnd => Ends.Count == 1;
}
