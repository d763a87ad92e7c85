namespace Veyra.Play.Settings;

/// What the player chose for himself on this machine.
public sealed class UserSetting
{
    /// A record of another version is not read.
    public string? version;
    public UserSettingGraphics graphicsSetting = new();
    public UserSettingControl controlSetting = new();
    public UserSettingGame gameSetting = new();
    public UserSettingAudio audioSetting = new();
}
