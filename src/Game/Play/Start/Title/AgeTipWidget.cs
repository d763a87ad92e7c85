namespace Veyra.Play.Start;

/// <summary>Shows the game's age rating. A click explains it.</summary>
public sealed class AgeTipWidget : UIWidget<AgeTipWidgetView>
{
    protected override Task OnCreate()
    {
        View.ageTipButton.onClick = static () => UIManager.Open<SplashAgePanel>().Forget();
        return Task.CompletedTask;
    }
}
