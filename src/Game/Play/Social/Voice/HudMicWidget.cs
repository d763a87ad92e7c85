using static Veyra.Config.ConfigEnum;

namespace Veyra.Play.Social.Voice;

/// <summary>Button that chooses who hears the player: everybody nearby, the team or nobody, always or while a key is held.</summary>
public sealed class HudMicWidget : UIWidget<HudMicWidgetView>
{
    protected override Task OnCreate()
    {
        View.micButton.onClick += static () => Switch(isByKey: false);
        ListenInput(InputEventId.SwitchMic, static () => Switch(isByKey: true));
        Listen(VoiceEvents.SwitchVoiceChatInputMode, ShowState);
        ShowState(VoiceChatManager.CurInputMode);
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime) => View.micButton.SetClass("speaking", VoiceChatManager.OwnLevel > 0);

    /// <summary>
    /// Switches to the next mode: everybody nearby, the team, everybody while a key is held, or nobody. The key of this button leaves
    /// push-to-talk out, because it is the key to hold.
    /// </summary>
    static void Switch(bool isByKey)
    {
        if (isByKey && VoiceChatManager.CurInputMode == VoiceInputMode.PushToTalk)
            return;
        MicrophoneChoice.Set(VoiceChatManager.CurInputMode switch
        {
            VoiceInputMode.Disable => VoiceInputMode.OpenMic,
            VoiceInputMode.OpenMic => VoiceInputMode.TeamOnly,
            VoiceInputMode.TeamOnly when !isByKey && Define.platformType == EPlatformType.Standalone => VoiceInputMode.PushToTalk,
            _ => VoiceInputMode.Disable,
        });
    }

    void ShowState(VoiceInputMode mode)
    {
        View.micButton.SetClass("off", mode == VoiceInputMode.Disable);
        View.micLabelPro.value = mode switch
            { VoiceInputMode.OpenMic => "#自由", VoiceInputMode.TeamOnly => "#队伍", VoiceInputMode.PushToTalk => "#按住说话", _ => "#关闭" };
    }
}
