namespace Veyra.Play.Start;

/// From which age on the game is meant for one.
public sealed class AgeTipWidget : UIWidget<AgeTipWidgetView>
{
    protected override Task OnCreate()
    {
        View.ageTipButton.onClick = static () => UIManager.Open<SplashAgePanel>().Forget();
        return Task.CompletedTask;
    }
}
