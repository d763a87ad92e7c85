/*
 * Holds the stored graphics choices, with defaults from the designers' table and from
 * DeviceQualitySettings.
 */
using static Veyra.Config.ConfigEnum;

namespace Veyra.Play.Settings;

public sealed record UserSettingGraphics
{
    public UserSettingScreenMode screenMode;
    public UserSettingResolution resolution;
    public PresetQuality presetQuality;
    public FrameRate frameRate;

    /// <summary>
    /// The table gives the resolution as an index, which is limited to the list: with 5
    /// resolutions, 7 becomes 4 and -1 becomes 0. For an empty list the upper limit is raised from
    /// -1 to 0, because Math.Clamp throws if the limits cross; the result is then 0 X 0.
    /// </summary>
    public static UserSettingGraphics Default(IReadOnlyList<UserSettingResolution> resolutions) => new()
    {
        screenMode = (UserSettingScreenMode)UserSettingConfig.GetGraphicsSettingDefaultValue(SettingType.ScreenMode),
        resolution = resolutions.ElementAtOrDefault(
            Math.Clamp(UserSettingConfig.GetGraphicsSettingDefaultValue(SettingType.Resolution), 0, Math.Max(resolutions.Count - 1, 0))),
        presetQuality = DeviceQualitySettings.Recommended,
        frameRate = DeviceQualitySettings.GetFrameRate(),
    };
}
