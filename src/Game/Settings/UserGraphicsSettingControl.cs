/*
 * Keeps screen mode, resolution, preset and frame rate. Mode and resolution are tried first:
 * Preview changes the display and _newSetting, then Cache keeps the choice in _setting or Undo
 * shows the kept one again. Preset and frame rate have no such trial, and their setters write both
 * settings at once. ApplyWhenLoad takes mode and resolution from the window as it is.
 */
using Engine.Platform;
using static Veyra.Gameplay.Config.ConfigEnum;

namespace Veyra.Gameplay.Modules.UserSettings;

public sealed class UserGraphicsSettingControl : UserSettingPart<UserSettingGraphics>
{
    /// What the display can show, the largest first.
    public IReadOnlyList<UserSettingResolution> Resolutions { get; } =
        Window.Main?.Resolutions().Select(static size => new UserSettingResolution(size.Width, size.Height)).ToArray() ?? [];

    public UserSettingScreenMode GetScreenMode() => _newSetting.screenMode;

    public UserSettingResolution GetResolution() => _newSetting.resolution;

    /// <summary>
    /// The index must lie within the list. The -1 that GetResolutionIndex gives for an unlisted
    /// size would throw here.
    /// </summary>
    public UserSettingResolution GetResolution(int index) => Resolutions[index];

    public int GetResolutionIndex() => GetResolutionIndex(_newSetting.resolution);

    /// -1 when the display doesn't list it.
    public int GetResolutionIndex(UserSettingResolution resolution)
    {
        for (var i = 0; i < Resolutions.Count; i++)
            if (Resolutions[i] == resolution)
                return i;
        return -1;
    }

    public PresetQuality GetPresetQuality() => _setting.presetQuality;

    public FrameRate GetFrameRate() => _setting.frameRate;

    public void PreviewScreenMode(UserSettingScreenMode mode)
    {
        // Compared with the last noted mode, not with the display, so a preview of the mode that
        // SetScreenMode has just noted changes nothing.
        if (mode == _newSetting.screenMode)
            return;
        _newSetting.screenMode = mode;
        DisplaySettings.IsFullScreen = mode == UserSettingScreenMode.FullScreen;
    }

    /// Without showing it yet.
    public void SetScreenMode(UserSettingScreenMode mode) => _newSetting.screenMode = mode;

    /// <summary>
    /// Notes the size only; PreviewResolution is what changes the display.
    /// </summary>
    public void SetResolution(int width, int height) => _newSetting.resolution = new UserSettingResolution(width, height);

    public void SetResolution(int index) => _newSetting.resolution = Resolutions[index];

    /// Back to what was kept last, on the screen too.
    public void UndoScreenMode() => PreviewScreenMode(_setting.screenMode);

    public void CacheScreenMode() => _setting.screenMode = _newSetting.screenMode;

    public void PreviewResolution(int index) => PreviewResolution(Resolutions[index].width, Resolutions[index].height);

    public void PreviewResolution(int width, int height)
    {
        if (_newSetting.resolution == new UserSettingResolution(width, height))
            return;
        _newSetting.resolution = new UserSettingResolution(width, height);
        DisplaySettings.Resolution = (width, height);
    }

    /// <summary>
    /// Goes through the preview, so _newSetting returns to the kept size as well, and the display
    /// is left alone when they are already equal.
    /// </summary>
    public void UndoResolution() => PreviewResolution(_setting.resolution.width, _setting.resolution.height);

    public void CacheResolution() => _setting.resolution = _newSetting.resolution;

    /// <summary>
    /// Notes the preset without putting it into effect, which is the work of
    /// DeviceQualitySettings.ApplyPresetQuality. The frame rate is read back from the game loop and
    /// set as one of the choices: a limit of 75 becomes High90.
    /// </summary>
    public void SetPresetQuality(PresetQuality preset)
    {
        _setting.presetQuality = _newSetting.presetQuality = preset;
        SetFrameRate(DeviceQualitySettings.GetFrameRate());
    }

    /// <summary>
    /// Takes effect at once and also goes into the preferences, through ApplyFrameRate. So an undo
    /// has no earlier rate to return to.
    /// </summary>
    public void SetFrameRate(FrameRate rate)
    {
        _setting.frameRate = _newSetting.frameRate = rate;
        DeviceQualitySettings.ApplyFrameRate(rate);
    }

    /// The window may have another size than the one that was kept. That is then what an undo comes back to.
    public void ApplyWhenLoad()
    {
        // The display is only read here, so loading the settings doesn't change the window.
        _newSetting.screenMode = DisplaySettings.IsFullScreen ? UserSettingScreenMode.FullScreen : UserSettingScreenMode.Windowed;
        var (width, height) = DisplaySettings.Resolution;
        _newSetting.resolution = new UserSettingResolution(width, height);
        Apply();
    }

    /// <summary>
    /// Preset and frame rate are missing here because their setters have already written _setting.
    /// </summary>
    public override void Apply()
    {
        CacheScreenMode();
        CacheResolution();
    }

    protected override UserSettingGraphics Copy(UserSettingGraphics part) => part with { };
}
