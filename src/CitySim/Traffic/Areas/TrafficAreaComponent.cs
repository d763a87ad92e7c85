using CitySim.Roads;

namespace CitySim.Traffic.Areas;

/// An area of the records, by the numbers of its paths: those that lead to it, those where cars wait, and all behind the gate.
public struct TrafficAreaComponent(int[] entering, int[] waiting, int[] inside, int gate, int mostInQueue) : IComponent, ISaved
{
    public int[] Entering = entering, Waiting = waiting, Inside = inside;

    /// The number of its lights.
    public int Gate = gate;

    public int MostInQueue = mostInQueue;

    public readonly void Write(BinaryWriter writer)
    {
        foreach (var paths in new[] { Entering, Waiting, Inside })
            writer.WriteAll(paths);
        writer.Write(Gate);
        writer.Write(MostInQueue);
    }

    public void Read(BinaryReader reader) => (Entering, Waiting, Inside, Gate, MostInQueue) =
        (reader.ReadAll<int>(), reader.ReadAll<int>(), reader.ReadAll<int>(), reader.ReadInt32(), reader.ReadInt32());
}
