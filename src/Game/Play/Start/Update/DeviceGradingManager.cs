/*
 * Grades the computer by comparing its hardware with a configured table, and keeps the result in
 * the preferences. Grade sets deviceGrade, which Main reads afterwards to decide whether to warn
 * the player. GetGrade does the comparison, with Find looking up the ranks of both chips.
 */
using Engine.Assets;
using static Veyra.Play.Start.Update.DeviceGradingConfig;

namespace Veyra.Play.Start.Update;

/// <summary>
/// Determines the performance grade of this computer. The result is saved until the hardware or the configuration changes.
/// </summary>
public static class DeviceGradingManager
{
    const string ConfigPath = "Update/DeviceGrading/PCDeviceGrading.asset";

    const string DeviceGradingCacheKey = "Tovrin__DeviceGradingKey__", GradedMachineKey = "Tovrin__GradedMachine__";

    /// <summary>
    /// Stays Low if the configuration can't be loaded, so Main doesn't warn about weak hardware
    /// then.
    /// </summary>
    public static EDeviceGrade deviceGrade { get; private set; } = EDeviceGrade.Low;

    internal static void Grade()
    {
        var store = AssetStore.With(ConfigPath);
        if (store.Source.Find(ConfigPath) is not { } file || store.LoadNow(ConfigPath).Get<DeviceGradingConfig>() is not { } config)
        {
            MLog.Warning?.Log(LogModule.Device + "DeviceGrading: should specify config!");
            return;
        }
        var machine = Machine.This;
        // The record's text contains all its values, so a change to any of them or to the file's
        // hash causes a new grading.
        var graded = $"{machine} {file.Hash}";
        if (Preferences.GetString(GradedMachineKey) == graded)
            deviceGrade = (EDeviceGrade)Preferences.GetInt(DeviceGradingCacheKey);
        else
        {
            deviceGrade = GetGrade(config, machine);
            Preferences.SetInt(DeviceGradingCacheKey, (int)deviceGrade);
            Preferences.SetString(GradedMachineKey, graded);
        }
        MLog.Info?.Log(LogModule.Device + "DeviceGrading all grade: " + deviceGrade.ToString() + ", " + machine.ToString());
    }

    /// <summary>Returns the best grade whose requirements the machine meets.</summary>
    public static EDeviceGrade GetGrade(DeviceGradingConfig config, Machine machine)
    {
        var cpu = Find(config.m_listCPUInfo, machine.Processor);
        var gpu = Find(config.m_listGPUInfo, machine.GraphicsCard);
        var best = Array.FindIndex(config.m_rankSettings, level => machine.ProcessorCount >= level.processorCount
            && machine.Memory >= level.memorySize
            && (cpu == null ? machine.Frequency >= level.frequency : cpu.m_nRank <= level.CPURank)
            && (gpu == null ? machine.GraphicsMemory >= level.gpuMemorySize : gpu.m_nRank <= level.pcGPURank));
        // Row 0 gives Perfect and each later row one grade less: row 2 gives 3 - 2 = 1, Medium.
        return best < 0 ? EDeviceGrade.Lowest : EDeviceGrade.Perfect - best;
    }

    static VendorInfo? Find(VendorInfo[] table, string chip)
    {
        // Only the chip's name is lowered, so a table text with capitals can't match.
        chip = chip.ToLowerInvariant();
        return Array.Find(table, row => chip.Contains(row.m_strVendor) && chip.Contains(row.m_strName));
    }
}
