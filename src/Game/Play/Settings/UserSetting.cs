namespace Veyra.Play.Settings;

/// <summary>The player's settings, as saved on this device.</summary>
public sealed class UserSetting
{
    /// <summary>Version of the format. Settings of another version are ignored.</summary>
    public string? version;
    public UserSettingGraphics graphicsSetting = new();
    public UserSettingControl controlSetting = new();
    public UserSettingGame gameSetting = new();
    public UserSettingAudio audioSetting = new();
}
