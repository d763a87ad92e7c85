namespace Veyra.Play.Settings;

public sealed class SettingGraphicsCreateHelper : BaseSettingCreate
{
    const string Custom = "#自定义";

    static readonly string[] qualityOptionsList = ["#节能", "#流畅", "#标准", "#高清"];
    static readonly string[] windowsOptionsList = ["#窗口", "#全屏"];

    readonly (int Width, int Height)[] resolutions =
        DisplaySettings.Fitting((1280, 720), (1280, 800), (1366, 768), (1920, 1080), (2560, 1440));
    readonly FrameRate[] frameRates = DeviceFrameRateDetector.GetFrameRateOptions();
    SettingsDropWidget? quality, frameRate, resolution;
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
            // Touch controls may be on in a window as well.
            if (OperatingSystem.IsAndroid() || OperatingSystem.IsIOS())
                yield break;
            yield return Choice("#显示设置", windowsOptionsList, DisplaySettings.IsFullScreen ? 1 : 0, OnWindowsChange);
            yield return Choice("#分辨率", [.. resolutions.Select(static size => $"{size.Width}x{size.Height}")], -1,
                index => DisplaySettings.Resolution = resolutions[index], row =>
                {
                    resolution = row;
                    ShowSize();
                });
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
        ShowState();
    }

    void OnFrameRateChange(int index)
    {
        DeviceQualitySettings.ApplyFrameRate(frameRates[index]);
        ShowState();
    }

    void ShowState()
    {
        var isCustom = DeviceQualitySettings.IsFrameRateChanged(DeviceQualitySettings.GetFrameRate());
        // With a frame rate of the player's own, no preset is selected, so that each can be chosen, also the last one.
        quality?.View.sectionDropdown.SetOption(isCustom ? -1 : (int)DeviceQualitySettings.presetQuality);
        if (isCustom)
            quality?.View.sectionDropdown.SetTitle(Custom);
        section?.ShowWarning(DeviceQualitySettings.presetQuality > DeviceQualitySettings.Recommended
            || DeviceQualitySettings.GetFrameRate() > FrameRate.High60);
    }

    void OnWindowsChange(int index)
    {
        DisplaySettings.IsFullScreen = index != 0;
        ShowSize();
    }

    /// <summary>
    /// Shows the real size, since a window resized by hand may have one that isn't in the list. In full screen, it is the screen's own and
    /// can't be chosen.
    /// </summary>
    void ShowSize()
    {
        if (resolution is not { RootElement: { } root })
            return;
        var size = DisplaySettings.Resolution;
        resolution.View.sectionDropdown.SetOption(Array.IndexOf(resolutions, size));
        resolution.View.sectionDropdown.SetTitle($"{size.Width}x{size.Height}");
        root.IsEnabled = !DisplaySettings.IsFullScreen;
    }
}
