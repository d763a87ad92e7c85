namespace CitySim.Roads.Records;

/// A part of the roads through which one car at a time drives, such as a row of places behind a gate. Others wait at its nodes to queue, and
/// when so many do, no more of them turn in. All lists name traffic nodes.
public sealed record TrafficArea(int Id, List<int> Enter, List<int> Queue, List<int> Exit, int MostInQueue = 1);
