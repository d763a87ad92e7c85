namespace CitySim.Roads.Records;

/// <summary>
/// A part of the roads that only one car at a time may drive through, such as a row of parking places behind a gate. The lists contain ids
/// of traffic nodes. Other cars wait at the queue nodes; once <c>MostInQueue</c> cars wait, no more turn in. With <c>HasExitOrder</c>,
/// parked cars leave one by one, first come, first served; after <c>MaxSkipOrderCount</c> cars have left, one waiting car may enter (0:
/// none until all have left).
/// </summary>
public sealed record TrafficArea(int Id, List<int> Enter, List<int> Queue, List<int> Exit, int MostInQueue = 1,
    bool HasExitOrder = false, int MaxSkipOrderCount = 0);
