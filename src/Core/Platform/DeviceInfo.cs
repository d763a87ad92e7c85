using System.Globalization;
using System.Runtime.InteropServices;

namespace Core;

/// What the machine is, for logs and for choosing a quality. The renderer fills in the graphics card.
public static class DeviceInfo
{
    const string ProcessorFile = "/proc/cpuinfo", FrequencyFile = "/sys/devices/system/cpu/cpu0/cpufreq/cpuinfo_max_freq";

    public static string Name => Environment.MachineName;

    /// As its maker calls it, where the system knows that.
    public static string Model { get; } = ReadFile("/sys/class/dmi/id/product_name") ?? "unknown";

    public static string OperatingSystem => RuntimeInformation.OSDescription;

    public static string Processor { get; } = Read("model name") ?? Environment.GetEnvironmentVariable("PROCESSOR_IDENTIFIER")
        ?? $"{RuntimeInformation.ProcessArchitecture}";

    public static int ProcessorCount => Environment.ProcessorCount;

    /// In MHz: the highest it reaches, or else that of this moment. 0 when the system doesn't tell.
    public static float ProcessorFrequency { get; } = File.Exists(FrequencyFile) ? ToNumber(File.ReadAllText(FrequencyFile)) / 1000
        : ToNumber(Read("cpu MHz"));

    public static long MemoryMegabytes => GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20;

    public static string GraphicsCard { get; set; } = "none";

    public static string GraphicsVendor { get; set; } = "";

    public static string GraphicsVersion { get; set; } = "";

    /// 0 when the driver doesn't tell.
    public static int GraphicsMemoryMegabytes { get; set; }

    /// The version of the language in which it takes its programs.
    public static string ShaderLevel { get; set; } = "";

    /// The numbers of card and maker, as the bus knows them. Empty where the system doesn't tell.
    public static string GraphicsCardId { get; } = ReadFile("/sys/class/drm/card0/device/device") ?? "";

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
