namespace Veyra.Play.Settings;

/// <summary>The player's settings as they are stored on this device.</summary>
public sealed class UserSetting
{
    /// <summary>Version of the settings. Stored settings with another version are ignored.</summary>
    public string? version;
    public UserSettingGraphics graphicsSetting = new();
    public UserSettingControl controlSetting = new();
    public UserSettingGame gameSetting = new();
    public UserSettingAudio audioSetting = new();
}
