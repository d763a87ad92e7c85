namespace CitySim.Roads.Records;

/// A part of the roads through which one car at a time drives, such as a row of places behind a gate. Others wait at its nodes to queue, and
/// when so many do, no more of them turn in. All lists name traffic nodes.
/// With an order those who have parked leave one by one, who came first goes first; after so many have left, it is the turn of one who waits
/// to get in, or never with 0.
public sealed record TrafficArea(int Id, List<int> Enter, List<int> Queue, List<int> Exit, int MostInQueue = 1,
    bool HasExitOrder = false, int MaxSkipOrderCount = 0);
