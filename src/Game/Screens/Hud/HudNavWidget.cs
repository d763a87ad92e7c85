/*
 * Two tab buttons that report the chosen tab through the callback given to Init and mark it as
 * selected. Init and OnCreate don't depend on each other's order, since a missing callback is
 * skipped.
 */
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// Chooses between the map and the player with his team.
public sealed class HudNavWidget : UIWidget
{
    Action<int>? _onTabClick;

    public override WidgetEnum Name => WidgetEnum.HudNavWidget;

    public override Type ViewType => typeof(HudNavWidgetView);

    HudNavWidgetView View => (HudNavWidgetView)_baseView!;

    /// The map is tab 0, the team tab 1.
    public void Init(Action<int> onTabClick) => _onTabClick = onTabClick;

    protected override Task OnCreate()
    {
        View.mapButton.onClick += OnMapButtonClick;
        View.teamButton.onClick += OnTeamButtonClick;
        // Marks the map without calling the callback, so the owner has to start on the map by
        // itself.
        Mark(0);
        return Task.CompletedTask;
    }

    protected override void OnClear()
    {
        View.mapButton.onClick -= OnMapButtonClick;
        View.teamButton.onClick -= OnTeamButtonClick;
        _onTabClick = null;
    }

    void OnMapButtonClick() => Choose(0);

    void OnTeamButtonClick() => Choose(1);

    /// <summary>
    /// Pressing the tab that is already selected calls the callback again.
    /// </summary>
    void Choose(int tab)
    {
        _onTabClick?.Invoke(tab);
        Mark(tab);
    }

    void Mark(int tab)
    {
        View.mapButton.SetClass("selected", tab == 0);
        View.teamButton.SetClass("selected", tab == 1);
    }
}
