/*
 * Grades the machine by processors, memory and graphics card against the configured ranks, and
 * sets the graphics quality from the result. Grade gathers the device's values and GetGrade
 * decides from its arguments alone. Without a config the grade stays Low, and the quality is still
 * set.
 */
using Engine;
using Engine.Assets;
using Engine.Drawing;
using Veyra.MLogRuntime;

namespace Veyra.DeviceGrading;

/// Says how good a picture suits this machine. Found out anew at each start: cards and drivers change.
public static class DeviceGradingManager
{
    const string ConfigPath = "Update/DeviceGrading/PCDeviceGrading.asset";

    /// <summary>
    /// Indexed by grade from Low to Perfect, so its order must follow EDeviceGrade; Medium and High
    /// share one quality.
    /// </summary>
    static readonly Quality[] qualities = [Quality.Low, Quality.Medium, Quality.Medium, Quality.High];

    public static EDeviceGrade deviceGrade { get; private set; } = EDeviceGrade.Low;

    internal static void Grade()
    {
        var store = AssetStore.With(ConfigPath);
        if (store.Has(ConfigPath) && store.LoadNow(ConfigPath).Get<DeviceGradingConfig>() is { } config)
            deviceGrade = GetGrade(config, DeviceInfo.ProcessorCount, DeviceInfo.MemoryMegabytes, DeviceInfo.GraphicsCard);
        else
            MLog.Warning?.Log(LogModule.Device + "DeviceGrading: should specify config!");
        // Lowest is -1 and would miss the array, so it takes the quality of Low.
        Graphics.Quality = qualities[Math.Max((int)deviceGrade, 0)];
        MLog.Info?.Log(LogModule.Device + "DeviceGrading: " + deviceGrade.ToString() + ", " + DeviceInfo.GraphicsCard);
    }

    /// The best grade of which the machine has everything.
    public static EDeviceGrade GetGrade(DeviceGradingConfig config, int processorCount, long memorySize, string graphicsCard)
    {
        var card = graphicsCard.ToLowerInvariant();
        // All words of a row must occur in the name, and the first such row counts, so narrower
        // rows belong before wider ones. An unknown card gets the worst rank possible and earns
        // only a grade whose limit is just as high.
        var rank = Array.Find(config.m_listGPUInfo, row => row.m_strName.All(card.Contains))?.m_nRank ?? int.MaxValue;
        var best = Array.FindIndex(config.m_rankSettings, level => processorCount >= level.processorCount && memorySize >= level.memorySize && rank <= level.pcGPURank);
        // The place in the list counts down from Perfect: row 0 gives Perfect, row 1 High, row 3
        // Low. No fitting row gives Lowest.
        return best < 0 ? EDeviceGrade.Lowest : EDeviceGrade.Perfect - best;
    }
}
