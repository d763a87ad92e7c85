namespace Veyra.Play.Start.Update;

/// What decides how well the game runs. Frequency in MHz, memories in megabytes; 0 where nobody tells.
public sealed record Machine(string Processor, int ProcessorCount, float Frequency, long Memory, string GraphicsCard, int GraphicsMemory)
{
    internal static Machine This => new(DeviceInfo.Processor, DeviceInfo.ProcessorCount, DeviceInfo.ProcessorFrequency,
        DeviceInfo.MemoryMegabytes, DeviceInfo.GraphicsCard, DeviceInfo.GraphicsMemoryMegabytes);
}
