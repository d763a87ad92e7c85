namespace Veyra.Play.Hud;

/// <summary>The name of a distant player.</summary>
public sealed class PedInfoWidget : PedMarkWidget<PedInfoWidgetView>
{
    const float TalkingOpacity = 1, NoTalkingOpacity = 0.6f;

    /// <summary>
    /// Sets the scale of the name, and updates its colour and the sign for speaking. Called every frame while the player is visible.
    /// </summary>
    public void SetScale(float scale)
    {
        RootElement!.Style.Scale = new Vector2(scale);
        var account = FocusedPed?.Data?.BaseInfo?.Id ?? 0;
        // Members of the team have the colour that the team gives them.
        View.pedInfoLabelPro.SetTextColor(TeamManager.ColorOf(account));
        var isTalking = VoiceChatManager.LevelOf(account) > 0;
        RootElement.Style.Opacity = isTalking ? TalkingOpacity : NoTalkingOpacity;
        View.talkingVector.IsShown = isTalking;
    }

    protected override void Fill(PedController ped) => View.pedInfoLabelPro.Written = ped.Data?.Name ?? "";
}
