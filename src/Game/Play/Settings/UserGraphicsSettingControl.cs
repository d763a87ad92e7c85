/*
 * Manages the screen mode, resolution, preset quality and frame rate. For the first two, a Set
 * method only notes the choice in newSetting, a Preview method also changes the display, and a
 * Cache method copies the choice to setting, from which the Undo methods restore it. Preset
 * quality and frame rate have no such steps and go to both copies at once. After AllocateSetting,
 * ApplyWhenLoad replaces the stored mode and resolution with those of the window.
 */
using Engine.Platform;
using static Veyra.Config.ConfigEnum;

namespace Veyra.Play.Settings;

public sealed class UserGraphicsSettingControl : UserSettingPart<UserSettingGraphics>
{
    /// <summary>Resolutions of the display, the largest first.</summary>
    public IReadOnlyList<UserSettingResolution> Resolutions { get; } =
        Window.Main?.Resolutions().Select(static size => new UserSettingResolution(size.Width, size.Height)).ToArray() ?? [];

    public UserSettingScreenMode GetScreenMode() => newSetting.screenMode;

    public UserSettingResolution GetResolution() => newSetting.resolution;

    /// <summary>
    /// The index must lie within Resolutions, which is empty if there is no main window.
    /// </summary>
    public UserSettingResolution GetResolution(int index) => Resolutions[index];

    /// <summary>
    /// Can be -1, because ApplyWhenLoad takes over the window's actual size, which needn't be in
    /// the list.
    /// </summary>
    public int GetResolutionIndex() => GetResolutionIndex(newSetting.resolution);

    /// <summary>Returns the index in <see cref="Resolutions"/>, or -1 if it isn't there.</summary>
    public int GetResolutionIndex(UserSettingResolution resolution)
    {
        for (var i = 0; i < Resolutions.Count; i++)
            if (Resolutions[i] == resolution)
                return i;
        return -1;
    }

    /// <summary>
    /// Reads setting instead of newSetting, which makes no difference here, as SetPresetQuality
    /// writes the same value to both.
    /// </summary>
    public PresetQuality GetPresetQuality() => setting.presetQuality;

    public FrameRate GetFrameRate() => setting.frameRate;

    public void PreviewScreenMode(UserSettingScreenMode mode)
    {
        // Compares with the noted choice, not with the window itself.
        if (mode == newSetting.screenMode)
            return;
        newSetting.screenMode = mode;
        DisplaySettings.IsFullScreen = mode == UserSettingScreenMode.FullScreen;
    }

    /// <summary>Chooses between window and full screen, without applying the choice to the window yet.</summary>
    public void SetScreenMode(UserSettingScreenMode mode) => newSetting.screenMode = mode;

    public void SetResolution(int width, int height) => newSetting.resolution = new UserSettingResolution(width, height);

    public void SetResolution(int index) => newSetting.resolution = Resolutions[index];

    /// <summary>Applies the stored choice between window and full screen again.</summary>
    public void UndoScreenMode() => PreviewScreenMode(setting.screenMode);

    public void CacheScreenMode() => setting.screenMode = newSetting.screenMode;

    public void PreviewResolution(int index) => PreviewResolution(Resolutions[index].width, Resolutions[index].height);

    public void PreviewResolution(int width, int height)
    {
        if (newSetting.resolution == new UserSettingResolution(width, height))
            return;
        newSetting.resolution = new UserSettingResolution(width, height);
        DisplaySettings.Resolution = (width, height);
    }

    /// <summary>
    /// Changes the display only if the previewed resolution differs from the stored one. Afterwards
    /// both copies agree.
    /// </summary>
    public void UndoResolution() => PreviewResolution(setting.resolution.width, setting.resolution.height);

    public void CacheResolution() => setting.resolution = newSetting.resolution;

    /// <summary>
    /// Replaces the frame rate too, so a rate that the player has chosen must be set after the
    /// preset, not before.
    /// </summary>
    public void SetPresetQuality(PresetQuality preset)
    {
        setting.presetQuality = newSetting.presetQuality = preset;
        SetFrameRate(DeviceQualitySettings.GetFrameRate());
    }

    public void SetFrameRate(FrameRate rate)
    {
        setting.frameRate = newSetting.frameRate = rate;
        DeviceQualitySettings.ApplyFrameRate(rate);
    }

    /// <summary>
    /// Sets the screen mode and the resolution to those that the window actually has, which may differ from the stored ones.
    /// </summary>
    public void ApplyWhenLoad()
    {
        newSetting.screenMode = DisplaySettings.IsFullScreen ? UserSettingScreenMode.FullScreen : UserSettingScreenMode.Windowed;
        var (width, height) = DisplaySettings.Resolution;
        newSetting.resolution = new UserSettingResolution(width, height);
        // Makes both copies agree, so that the values taken from the window don't count as unsaved
        // changes.
        Apply();
    }

    /// <summary>
    /// Leaves out preset quality and frame rate, because their Set methods have already written
    /// them to setting.
    /// </summary>
    public override void Apply()
    {
        CacheScreenMode();
        CacheResolution();
    }

    protected override UserSettingGraphics Copy(UserSettingGraphics part) => part with { };
}
