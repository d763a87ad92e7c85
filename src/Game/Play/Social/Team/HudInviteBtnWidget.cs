namespace Veyra.Play.Social.Team;

/// Leads to those whom one can ask into the team.
public sealed class HudInviteBtnWidget : UIWidget<HudInviteBtnWidgetView>
{
    protected override Task OnCreate()
    {
        View.teamInviteButton.onClick += static () => UIManager.Open<SocialPanel>().Forget();
        return Task.CompletedTask;
    }
}
