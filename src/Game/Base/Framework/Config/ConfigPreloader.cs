/*
 * Spreads the decoding over frames: PreloadConfigs walks the names in batches, awaits
 * PreloadSingleConfig for each and then waits a frame. Results are kept in preloadedConfigs, so a
 * decoded table is skipped later, while a missing or failed one is only logged and doesn't stop
 * the rest.
 */
using Veyra.Config;

namespace Veyra.Base.Framework;

/// <summary>Decodes configuration tables before their first use, three per frame, while a scene loads.</summary>
public static class ConfigPreloader
{
    const int PerFrame = 3;

    static readonly string[] defaults =
    [
        "SpecialEffectGroup", "ThrowableObject", "Gun", "Weapon", "VFXPrefabs", "EntityBase",
        "Item", "AudioWeapon", "AudioSystem", "SceneObject", "Container", "Projectile",
    ];

    /// <summary>
    /// True once decoded. False and a missing key both count as not preloaded, so a failed table is
    /// tried again on the next request.
    /// </summary>
    static readonly Dictionary<string, bool> preloadedConfigs = [];
    static bool isPreloading;

    public static bool IsPreloading => isPreloading;

    public static bool IsConfigPreloaded(string configName) => preloadedConfigs.GetValueOrDefault(configName);

    /// <summary>
    /// Returns a new list, so callers can change it without affecting the defaults.
    /// </summary>
    public static List<string> GetDefaultPreloadConfigs() => [.. defaults];

    /// <summary>
    /// Preloads the named tables, or those that every scene needs if no names are given. Does nothing if a preload is already running.
    /// </summary>
    public static async Task PreloadConfigs(List<string>? configNames = null)
    {
        // The rejected call returns at once, so its completion doesn't mean that the tables are
        // ready.
        if (isPreloading)
        {
            MLog.Warning?.Log(LogModule.Config + "已有预加载任务正在执行，忽略此次调用");
            return;
        }
        isPreloading = true;
        try
        {
            configNames ??= GetDefaultPreloadConfigs();
            MLog.Info?.Log(LogModule.Config + $"开始预加载 {configNames.Count} 个配置表");
            // Seven names give batches starting at 0, 3 and 6, the last with one name; a frame is
            // awaited after each batch, including the last.
            for (var i = 0; i < configNames.Count; i += PerFrame)
            {
                for (var j = i; j < Math.Min(i + PerFrame, configNames.Count); j++)
                    await PreloadSingleConfig(configNames[j]);
                await Frame.Next();
            }
            MLog.Info?.Log(LogModule.Config + "配置表预加载完成");
        }
        finally
        {
            // Also reset after an exception; otherwise all later preloads would be turned away.
            isPreloading = false;
        }
    }

    public static async Task PreloadSingleConfig(string configName)
    {
        if (IsConfigPreloaded(configName))
            return;
        await Frame.ToMainThread();
        try
        {
            preloadedConfigs[configName] = ConfigLoader.Preload(configName);
            if (preloadedConfigs[configName])
                MLog.Info?.Log(LogModule.Config + $"已预加载配置表: {configName}");
            else
                MLog.Warning?.Log(LogModule.Config + $"未找到配置表: {configName}");
        }
        catch (FileNotFoundException)
        {
            // ConfigCenter.OnLoader throws this for a table that the packages lack, so it is
            // handled like a false result, with a warning instead of an error.
            preloadedConfigs[configName] = false;
            MLog.Warning?.Log(LogModule.Config + $"未找到配置表: {configName}");
        }
        catch (Exception exception)
        {
            preloadedConfigs[configName] = false;
            MLog.Error?.Log(LogModule.Config + $"预加载配置表 {configName} 失败: {exception.Message}");
        }
    }
}
