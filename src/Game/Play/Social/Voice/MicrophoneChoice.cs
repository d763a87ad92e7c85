using Engine;
using static Veyra.Config.ConfigEnum;

namespace Veyra.Play.Social.Voice;

/// <summary>The player's choice of who hears him. The button in the HUD and the settings change the same one.</summary>
public static class MicrophoneChoice
{
    const string Agreed = "VoiceChatAgreed";

    static UserAudioSettingControl Settings => UserSettingManager.AudioControl;

    /// <summary>
    /// Applies and stores a mode. Before the microphone is used for the first time, the player is asked; <paramref name="refused"/> is
    /// called if he says no.
    /// </summary>
    public static void Set(VoiceInputMode mode, Action? refused = null)
    {
        if (mode == VoiceInputMode.Disable || Preferences.GetInt(Agreed) == 1)
        {
            Keep(mode);
            return;
        }
        PopupManager.Show(new PopupInfoConfirm("#我们需要访问您的麦克风以提供语音聊天功能。您可以随时在设备设置中更改此权限。", () =>
        {
            PopupManager.Hide();
            Preferences.SetInt(Agreed, 1);
            Keep(mode);
        }, () =>
        {
            PopupManager.Hide();
            refused?.Invoke();
        }, "#同意", "#拒绝", title: "#麦克风权限申请"));
    }

    static void Keep(VoiceInputMode mode)
    {
        Settings.PreviewVoiceInputMode(mode);
        Settings.ApplyVoiceInputMode();
        UserSettingManager.Save();
    }
}
