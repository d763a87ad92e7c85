/*
 * Opens as a fixed text whose close button closes the panel through its PanelEnum entry.
 */
namespace Veyra.Play.Start;

/// <summary>Explains the game's age rating.</summary>
public sealed class SplashAgePanel : UIPanel<SplashAgeView>
{
    protected override Task OnOpen()
    {
        View.closeButton.onClick = static () => UIManager.Close(PanelEnum.SplashAge).Forget();
        return Task.CompletedTask;
    }
}
