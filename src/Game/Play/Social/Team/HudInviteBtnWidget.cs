namespace Veyra.Play.Social.Team;

/// <summary>Button that opens the list of players who can be invited to the team.</summary>
public sealed class HudInviteBtnWidget : UIWidget<HudInviteBtnWidgetView>
{
    protected override Task OnCreate()
    {
        View.teamInviteButton.onClick += static () => UIManager.Open<SocialPanel>().Forget();
        return Task.CompletedTask;
    }
}
