/*
 * Displays a title and an optional type for 2.35 seconds, then plays the exit animation and closes
 * itself.
 */
namespace Veyra.Play.Missions;

/// <summary>Shows the name of a mission when it begins.</summary>
public sealed class MajorMissionStatusPanel : UIPanel<MajorMissionStatusView>
{
    const float Duration = 2.35f;

    public void SetMissionTitle(string? title, string? type)
    {
        View.missionTitleLabel.Text = title ?? "";
        View.missionTypeLabel.Text = type ?? "";
        View.missionTypeLabel.IsShown = !string.IsNullOrEmpty(type);
    }

    protected override async Task OnShow()
    {
        TryPlay("ShowMajorMissionStatus");
        AudioManager.Play2DAudio("UI_Mission_Title");
        await Frame.Delay(Duration);
        // Without a view there is nothing left to animate or close.
        if (!HasView)
            return;
        await FullPlay("HideMajorMissionStatus");
        UIManager.Close(this).Forget();
    }

    /// <summary>
    /// Tied to closing rather than to the timer, so an early close sounds too.
    /// </summary>
    protected override void OnClose() => AudioManager.Play2DAudio("UI_Mission_Popup_Close");
}
