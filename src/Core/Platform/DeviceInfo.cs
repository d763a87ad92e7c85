using System.Globalization;
using System.Runtime.InteropServices;

namespace Core;

/// <summary>Describes the computer, for logs and for the choice of the graphics quality. The renderer adds the graphics card.</summary>
public static class DeviceInfo
{
    const string ProcessorFile = "/proc/cpuinfo", FrequencyFile = "/sys/devices/system/cpu/cpu0/cpufreq/cpuinfo_max_freq";

    public static string Name => Environment.MachineName;

    /// <summary>Product name given by the manufacturer, or "unknown".</summary>
    public static string Model { get; } = ReadFile("/sys/class/dmi/id/product_name") ?? "unknown";

    public static string OperatingSystem => RuntimeInformation.OSDescription;

    public static string Processor { get; } = Read("model name") ?? Environment.GetEnvironmentVariable("PROCESSOR_IDENTIFIER")
        ?? $"{RuntimeInformation.ProcessArchitecture}";

    public static int ProcessorCount => Environment.ProcessorCount;

    /// <summary>
    /// Greatest frequency of the processor in MHz, or the current one if that is unknown; 0 if the system doesn't report any.
    /// </summary>
    public static float ProcessorFrequency { get; } = File.Exists(FrequencyFile) ? ToNumber(File.ReadAllText(FrequencyFile)) / 1000
        : ToNumber(Read("cpu MHz"));

    public static long MemoryMegabytes => GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20;

    public static string GraphicsCard { get; set; } = "none";

    public static string GraphicsVendor { get; set; } = "";

    public static string GraphicsVersion { get; set; } = "";

    /// <summary>Graphics memory in megabytes; 0 if the driver doesn't report it.</summary>
    public static int GraphicsMemoryMegabytes { get; set; }

    /// <summary>Version of the shading language.</summary>
    public static string ShaderLevel { get; set; } = "";

    /// <summary>Device id of the graphics card on the bus; empty if the system doesn't report it.</summary>
    public static string GraphicsCardId { get; } = ReadFile("/sys/class/drm/card0/device/device") ?? "";

    /// <summary>Vendor id of the graphics card on the bus; empty if the system doesn't report it.</summary>
    public static string GraphicsVendorId { get; } = ReadFile("/sys/class/drm/card0/device/vendor") ?? "";

    static string? Read(string name) => !File.Exists(ProcessorFile) ? null
        : File.ReadLines(ProcessorFile).FirstOrDefault(line => line.StartsWith(name, StringComparison.Ordinal))?.Split(':', 2)[^1].Trim();

    static string? ReadFile(string file)
    {
        try
        {
            return File.Exists(file) ? File.ReadAllText(file).Trim() : null;
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    static float ToNumber(string? text) => float.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : 0;
}
