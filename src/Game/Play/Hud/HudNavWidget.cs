namespace Veyra.Play.Hud;

/// <summary>Tabs that switch between the map and the team.</summary>
public sealed class HudNavWidget : UIWidget<HudNavWidgetView>
{
    Action<int>? onTabClick;

    /// <summary>Sets the callback that gets the chosen tab: 0 for the map, 1 for the team.</summary>
    public void Init(Action<int> onTabClick) => this.onTabClick = onTabClick;

    protected override Task OnCreate()
    {
        View.mapButton.onClick += OnMapButtonClick;
        View.teamButton.onClick += OnTeamButtonClick;
        Mark(0);
        return Task.CompletedTask;
    }

    protected override void OnClear() => onTabClick = null;

    void OnMapButtonClick() => Choose(0);

    void OnTeamButtonClick() => Choose(1);

    void Choose(int tab)
    {
        onTabClick?.Invoke(tab);
        Mark(tab);
    }

    void Mark(int tab)
    {
        View.mapButton.SetClass("selected", tab == 0);
        View.teamButton.SetClass("selected", tab == 1);
    }
}
