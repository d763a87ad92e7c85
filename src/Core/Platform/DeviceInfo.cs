using System.Runtime.InteropServices;

namespace Engine;

/// What the machine is, for logs and for choosing a quality. The renderer fills in the graphics card.
public static class DeviceInfo
{
    public static string Name => Environment.MachineName;

    public static string OperatingSystem => RuntimeInformation.OSDescription;

    public static string Processor => $"{RuntimeInformation.ProcessArchitecture}";

    public static int ProcessorCount => Environment.ProcessorCount;

    public static long MemoryMegabytes => GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20;

    public static string GraphicsCard { get; set; } = "none";

    public static string GraphicsVendor { get; set; } = "";

    public static string GraphicsVersion { get; set; } = "";
}
