/*
 * Displays a title and an optional detail for seven seconds, then plays the exit animation and
 * closes itself.
 */
namespace Veyra.Play.Missions;

/// <summary>Shows a title during a mission for some seconds.</summary>
public sealed class MinorMissionStatusPanel : UIPanel<MinorMissionStatusView>
{
    const float Duration = 7;

    public void SetMissionInfo(string? title, string? detail)
    {
        View.missionTltleLabel.Text = title ?? "";
        View.missionDetailLabel.Text = detail ?? "";
        View.missionDetailLabel.IsShown = !string.IsNullOrEmpty(detail);
    }

    protected override async Task OnShow()
    {
        TryPlay("ShowMinorMissionStatus");
        AudioManager.Play2DAudio("UI_Mission_Popup");
        await Frame.Delay(Duration);
        if (!HasView)
            return;
        // Sounds as the exit animation starts, so it is skipped if the view was lost during the
        // delay.
        AudioManager.Play2DAudio("UI_Mission_Popup_Close");
        await FullPlay("ExitMinorMissionStatus");
        UIManager.Close(this).Forget();
    }
}
