using CitySim.Roads;
using CitySim.Roads.Records;

namespace CitySim.Traffic.Areas;

/// <summary>A traffic area with the numbers of its paths: those that lead to it, those where cars queue, and all behind the gate.</summary>
public struct TrafficAreaComponent(int[] entering, int[] waiting, int[] inside, int gate, TrafficArea area) : IComponent, ISaved
{
    public int[] Entering = entering, Waiting = waiting, Inside = inside;

    /// <summary>Number of the light that serves as the gate.</summary>
    public int Gate = gate;

    public int MostInQueue = area.MostInQueue, MaxSkipOrderCount = area.MaxSkipOrderCount;
    public bool HasExitOrder = area.HasExitOrder;

    /// <summary>Number of cars that have left since the last one entered, while others waited.</summary>
    public int SkippedOrderCount;
    /// <summary>Whether a car is leaving its place at the moment.</summary>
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
        (Gate, MostInQueue, MaxSkipOrderCount, HasExitOrder) =
            (reader.ReadInt32(), reader.ReadInt32(), reader.ReadInt32(), reader.ReadBoolean());
    }
}
