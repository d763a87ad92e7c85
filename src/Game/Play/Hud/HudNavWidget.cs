namespace Veyra.Play.Hud;

/// Chooses between the map and the player with his team.
public sealed class HudNavWidget : UIWidget<HudNavWidgetView>
{
    Action<int>? onTabClick;

    /// The map is tab 0, the team tab 1.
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
