using CitySim.Roads;
using CitySim.Roads.Records;

namespace CitySim.Traffic.Areas;

/// An area of the records, by the numbers of its paths: those that lead to it, those where cars wait, and all behind the gate.
public struct TrafficAreaComponent(int[] entering, int[] waiting, int[] inside, int gate, TrafficArea area) : IComponent, ISaved
{
    public int[] Entering = entering, Waiting = waiting, Inside = inside;

    /// The number of its lights.
    public int Gate = gate;

    public int MostInQueue = area.MostInQueue, MaxSkipOrderCount = area.MaxSkipOrderCount;
    public bool HasExitOrder = area.HasExitOrder;

    /// How many have left since the last one was let in, while others waited, and whether one is about to.
    public int SkippedOrderCount;
    public bool IsSomebodyLeaving;

    public readonly void Write(BinaryWriter writer)
    {
        foreach (var paths in new[] { Entering, Waiting, Inside })
            writer.WriteAll(paths);
        writer.Write(Gate);
        writer.Write(MostInQueue);
        writer.Write(MaxSkipOrderCount);
        writer.Write(HasExitOrder);
    }

    public void Read(BinaryReader reader)
    {
        (Entering, Waiting, Inside) = (reader.ReadAll<int>(), reader.ReadAll<int>(), reader.ReadAll<int>());
        (Gate, MostInQueue, MaxSkipOrderCount, HasExitOrder) = (reader.ReadInt32(), reader.ReadInt32(), reader.ReadInt32(), reader.ReadBoolean());
    }
}
