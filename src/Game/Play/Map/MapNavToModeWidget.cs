using Engine.Interface;

namespace Veyra.Play.Map;

/// A place that the player can let himself be led to. Pressed once more, it leads nowhere.
public sealed class MapNavToModeWidget : UIWidget<MapNavToModeWidgetView>
{
    Vector3 activatePos;

    bool IsGoal => MapManager.HasCustomDestination && MapManager.CustomNavTargetPos == activatePos;

    public void SetInfo(string name, Vector3 place)
    {
        activatePos = place;
        View.modeNameLabel.text = name;
        ShowState();
    }

    protected override Task OnCreate()
    {
        View.requiredGroup.Style.Display = Display.None;
        View.navToGameButton.onClick = OnClick;
        return Task.CompletedTask;
    }

    protected override void OnClear() => View.navToGameButton.onClick = null;

    void OnClick()
    {
        if (IsGoal)
            MapManager.ClearCustomNavigation();
        else
            MapManager.SetCustomDestination(activatePos);
        ShowState();
    }

    void ShowState() => View.navToGameButton.SetSelectedClass(IsGoal);
}
