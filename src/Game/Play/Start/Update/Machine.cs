namespace Veyra.Play.Start.Update;

/// <summary>
/// Describes the hardware for <see cref="DeviceGradingManager"/>. Frequency in megahertz, memory in megabytes; 0 if unknown.
/// </summary>
public sealed record Machine(string Processor, int ProcessorCount, float Frequency, long Memory, string GraphicsCard, int GraphicsMemory)
{
    internal static Machine This => new(DeviceInfo.Processor, DeviceInfo.ProcessorCount, DeviceInfo.ProcessorFrequency,
        DeviceInfo.MemoryMegabytes, DeviceInfo.GraphicsCard, DeviceInfo.GraphicsMemoryMegabytes);
}
