namespace Veyra.Play.Settings;

public sealed class SettingGraphicsCreateHelper : BaseSettingCreate
{
    const string Custom = "#自定义";

    static readonly string[] qualityOptionsList = ["#节能", "#流畅", "#标准", "#高清"];
    static readonly string[] windowsOptionsList = ["#窗口", "#全屏"];

    readonly (int Width, int Height)[] resolutions = DisplaySettings.Fitting((1280, 800), (1366, 768), (1920, 1080), (2560, 1440));
    readonly FrameRate[] frameRates = DeviceFrameRateDetector.GetFrameRateOptions();
    SettingsDropWidget? quality, frameRate;
    SettingsListWidget? section;

    private protected override IEnumerable<(string, IEnumerable<Func<Task<UIWidget?>>>)> Sections => [("#画质", Rows)];

    IEnumerable<Func<Task<UIWidget?>>> Rows
    {
        get
        {
            yield return Choice("#画面质量", qualityOptionsList, (int)DeviceQualitySettings.presetQuality, OnQualityChange,
                row => quality = row);
            yield return Choice("#帧率", [.. frameRates.Select(static rate => $"{(int)rate}")],
                Array.IndexOf(frameRates, DeviceQualitySettings.GetFrameRate()),
                OnFrameRateChange, row => frameRate = row);
            if (Define.platformType != EPlatformType.Standalone)
                yield break;
            yield return Choice("#显示设置", windowsOptionsList, DisplaySettings.IsFullScreen ? 1 : 0,
                static index => DisplaySettings.IsFullScreen = index != 0);
            yield return Choice("#分辨率", [.. resolutions.Select(static size => $"{size.Width}x{size.Height}")], Array.IndexOf(resolutions,
                DisplaySettings.Resolution), index => DisplaySettings.Resolution = resolutions[index], ShowOwnSize);
        }
    }

    private protected override void OnSectionMade(SettingsListWidget made)
    {
        section = made;
        ShowState();
    }

    /// <summary>Applies a preset and the frame rate that belongs to it.</summary>
    void OnQualityChange(int index)
    {
        DeviceQualitySettings.ApplyPresetQuality((PresetQuality)index);
        DeviceQualitySettings.ApplyFrameRate(DeviceQualitySettings.GetOriginalFrameRate());
        frameRate?.View.sectionDropdown.SetOption(Array.IndexOf(frameRates, DeviceQualitySettings.GetFrameRate()));
        ShowState(qualityOptionsList[index]);
    }

    void OnFrameRateChange(int index)
    {
        DeviceQualitySettings.ApplyFrameRate(frameRates[index]);
        ShowState();
    }

    void ShowState(string? chosen = null)
    {
        var isCustom = DeviceQualitySettings.IsFrameRateChanged(DeviceQualitySettings.GetFrameRate());
        quality?.View.sectionDropdown.SetTitle(isCustom ? Custom : chosen ?? qualityOptionsList[(int)DeviceQualitySettings.presetQuality]);
        section?.ShowWarning(DeviceQualitySettings.presetQuality > DeviceQualitySettings.Recommended
            || DeviceQualitySettings.GetFrameRate() > FrameRate.High60);
    }

    /// <summary>Shows the window's real size as the title, since a window resized by hand may have a size that isn't in the list.</summary>
    static void ShowOwnSize(SettingsDropWidget row)
    {
        var (width, height) = DisplaySettings.Resolution;
        row.View.sectionDropdown.SetTitle($"{width}x{height}");
    }
}
