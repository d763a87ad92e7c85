/*
 * A click or the SwitchSound key moves VoiceChatManager to the next channel. The button is redrawn
 * only when the manager's event comes back, so it also follows changes made elsewhere, such as the
 * reset on entering a scene.
 */
using static Veyra.Config.ConfigEnum;

namespace Veyra.Play.Social.Voice;

/// <summary>Button that chooses whom the player hears: everybody nearby, the team or nobody.</summary>
public sealed class HudSoundWidget : UIWidget<HudSoundWidgetView>
{
    protected override Task OnCreate()
    {
        View.soundButton.onClick += OnclickSoundBtn;
        ListenInput(InputEventId.SwitchSound, OnclickSoundBtn);
        Listen(VoiceEvents.SwitchVoiceChatChannel, ShowState);
        // The event reports changes only, so the channel already in force is drawn once here.
        ShowState(VoiceChatManager.CurChannel);
        return Task.CompletedTask;
    }

    static void OnclickSoundBtn() => VoiceChatManager.SetVoiceChatChannel(VoiceChatManager.CurChannel switch
    {
        VoiceChatChannel.OpenWorld => VoiceChatChannel.TeamOnly,
        VoiceChatChannel.TeamOnly => VoiceChatChannel.Mute,
        _ => VoiceChatChannel.OpenWorld,
    });

    void ShowState(VoiceChatChannel channel)
    {
        View.soundButton.SetClass("off", channel == VoiceChatChannel.Mute);
        View.soundLabelPro.value = channel switch { VoiceChatChannel.OpenWorld => "#全局", VoiceChatChannel.Mute => "#关闭", _ => "#队伍" };
    }
}
