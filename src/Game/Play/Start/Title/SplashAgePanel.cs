namespace Veyra.Play.Start;

/// Why the game is meant for players from a certain age on.
public sealed class SplashAgePanel : UIPanel<SplashAgeView>
{
    protected override Task OnOpen()
    {
        View.closeButton.onClick = static () => UIManager.Close(PanelEnum.SplashAge).Forget();
        return Task.CompletedTask;
    }
}
