namespace Veyra.Play.Matches;

/// A free place in the team.
public sealed class ModeSelectInviteWidget : UIWidget<ModeSelectInviteWidgetView>
{
    protected override Task OnCreate()
    {
        View.teamInviteButton.onClick = static () => UIManager.Open<SocialPanel>().Forget();
        return Task.CompletedTask;
    }
}
