/*
 * Displays a result with an optional detail, then closes itself after a delay and an exit
 * animation.
 */
namespace Veyra.Play.Missions;

/// <summary>Shows how a mission has ended.</summary>
public sealed class MajorMissionSettlementPanel : UIPanel<MajorMissionSettlementView>
{
    internal const float Seconds = 4;

    public void SetMissionSettlement(string? result, string? detail)
    {
        View.missionSettlementLabel.Text = result ?? "";
        View.missionTypeLabel.Text = detail ?? "";
        View.missionTypeLabel.IsShown = !string.IsNullOrEmpty(detail);
        // The text key itself decides the style here and the sound below: "#MISSION_FAILED" counts
        // as failure, and every other result, even null, as success.
        View.MajorMissionSettlementCanvas.SetClass("failed", result == "#MISSION_FAILED");
        AudioManager.Play2DAudio(result == "#MISSION_FAILED" ? "UI_Mission_Failed" : "UI_Mission_Success_Total");
    }

    protected override async Task OnShow()
    {
        TryPlay("ShowMajorMissionSettlement");
        await Frame.Delay(Seconds);
        // The view can be gone after the delay.
        if (!HasView)
            return;
        await FullPlay("HideMajorMissionSettlement");
        UIManager.Close(this).Forget();
    }
}
