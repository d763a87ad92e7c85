/*
 * Writes the goal list's title and shows or hides the whole title element.
 */
namespace Veyra.Play.Missions;

public sealed class HudMissionTargetTitleWidget : UIWidget<HudMissionTargetTitleWidgetView>
{
    public void SetTitle(string title) => View.titleLabel.Text = title;

    public void ToggleDisplay(bool display) => RootElement!.IsShown = display;
}
