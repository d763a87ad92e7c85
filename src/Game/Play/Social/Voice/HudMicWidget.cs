using Engine;
using static Veyra.Config.ConfigEnum;

namespace Veyra.Play.Social.Voice;

/// <summary>Button that chooses who hears the player: everybody nearby, the team or nobody.</summary>
public sealed class HudMicWidget : UIWidget<HudMicWidgetView>
{
    const string Agreed = "VoiceChatAgreed";

    protected override Task OnCreate()
    {
        View.micButton.onClick += OnclickMicBtn;
        ListenInput(InputEventId.SwitchMic, OnclickMicBtn);
        Listen(VoiceEvents.SwitchVoiceChatInputMode, ShowState);
        ShowState(VoiceChatManager.CurInputMode);
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime) => View.micButton.SetClass("speaking", VoiceChatManager.OwnLevel > 0);

    /// <summary>Switches to the next mode. Does nothing with push-to-talk, because the same key is then held for speaking.</summary>
    static void OnclickMicBtn()
    {
        if (VoiceChatManager.CurInputMode == VoiceInputMode.PushToTalk)
            return;
        var next = VoiceChatManager.CurInputMode switch
        {
            VoiceInputMode.Disable => VoiceInputMode.OpenMic,
            VoiceInputMode.OpenMic => VoiceInputMode.TeamOnly,
            _ => VoiceInputMode.Disable,
        };
        if (next == VoiceInputMode.Disable || Preferences.GetInt(Agreed) == 1)
            VoiceChatManager.SetVoiceInputMode(next);
        else
            PopupManager.Show(new PopupInfoConfirm("#我们需要访问您的麦克风以提供语音聊天功能。您可以随时在设备设置中更改此权限。", () =>
            {
                PopupManager.Hide();
                Preferences.SetInt(Agreed, 1);
                VoiceChatManager.SetVoiceInputMode(next);
            }, PopupManager.Hide, "#同意", "#拒绝", title: "#麦克风权限申请"));
    }

    void ShowState(VoiceInputMode mode)
    {
        View.micButton.SetClass("off", mode == VoiceInputMode.Disable);
        View.micLabelPro.value = mode switch
            { VoiceInputMode.OpenMic => "#自由", VoiceInputMode.TeamOnly => "#队伍", VoiceInputMode.PushToTalk => "#按住说话", _ => "#关闭" };
    }
}
