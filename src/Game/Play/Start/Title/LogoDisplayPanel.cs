/*
 * Creates the animated logo when the panel opens and starts its motion when the panel is shown. If
 * the widget can't be created, the panel works without it.
 */
namespace Veyra.Play.Start;

/// <summary>Shows the large logo of the game.</summary>
public sealed class LogoDisplayPanel : UIPanel<LogoDisplayView>
{
    LogoDisplayWidget? logoWidget;

    protected override async Task OnOpen()
    {
        logoWidget = await UIManager.CreateWidget<LogoDisplayWidget>();
        if (logoWidget?.RootElement is { } root)
            View.logoDisplayGroup.Add(root);
    }

    protected override Task OnShow()
    {
        logoWidget?.PlayShowMotion();
        return Task.CompletedTask;
    }

    protected override void OnClear() => logoWidget?.Clear();
}
