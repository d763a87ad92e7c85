using Engine.Interface;

namespace Veyra.Play.Hud;

/// The name of somebody who is further away.
public sealed class PedInfoWidget : PedMarkWidget<PedInfoWidgetView>
{
    const float TalkingOpacity = 1, NoTalkingOpacity = 0.6f;

    /// In each frame in which he is seen.
    public void SetScale(float scale)
    {
        RootElement!.Style.Scale = new Vector2(scale);
        var account = FocusedPed?.Data?.BaseInfo?.Id ?? 0;
        // Mates have the colour that the team gives them.
        View.pedInfoLabelPro.SetTextColor(TeamManager.ColorOf(account));
        var isTalking = VoiceChatManager.LevelOf(account) > 0;
        RootElement.Style.Opacity = isTalking ? TalkingOpacity : NoTalkingOpacity;
        View.talkingVector.Style.Display = isTalking ? Display.Flex : Display.None;
    }

    protected override void Fill(PedController ped) => View.pedInfoLabelPro.value = ped.Data?.Name ?? "";
}
