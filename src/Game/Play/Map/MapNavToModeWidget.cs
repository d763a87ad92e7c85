/*
 * Switches MapManager's custom destination on and off for the place last given to SetInfo, and
 * refreshes the button's look after both SetInfo and a click.
 */
namespace Veyra.Play.Map;

/// <summary>Button that sets a place as the player's destination. Pressing it again removes the destination.</summary>
public sealed class MapNavToModeWidget : UIWidget<MapNavToModeWidgetView>
{
    Vector3 activatePos;

    /// <summary>
    /// Compares positions, not marks, so any mark at exactly the same position counts as the
    /// destination.
    /// </summary>
    bool IsGoal => MapManager.HasCustomDestination && MapManager.CustomNavTargetPos == activatePos;

    public void SetInfo(string name, Vector3 place)
    {
        // Must precede ShowState, which compares this position.
        activatePos = place;
        View.modeNameLabel.text = name;
        ShowState();
    }

    protected override Task OnCreate()
    {
        View.requiredGroup.IsShown = false;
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
