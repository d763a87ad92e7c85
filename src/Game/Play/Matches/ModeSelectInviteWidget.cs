namespace Veyra.Play.Matches;

/// <summary>Button for a free place in the team.</summary>
public sealed class ModeSelectInviteWidget : UIWidget<ModeSelectInviteWidgetView>
{
    protected override Task OnCreate()
    {
        View.teamInviteButton.onClick = static () => UIManager.Open<SocialPanel>().Forget();
        return Task.CompletedTask;
    }
}
