/*
 * Plays a sound when the banner is created, takes its two texts through Init, and returns the
 * hiding animation as a task, so a caller can wait for it.
 */
namespace Veyra.Play.Missions;

/// <summary>Shows that a job begins, or how it has ended.</summary>
public sealed class HudWorldMissionTipWidget : UIWidget<HudWorldMissionTipWidgetView>
{
    public void Init(string title, string subtitle)
    {
        View.titleLabelPro.value = title;
        View.descLabelPro.value = subtitle;
    }

    public Task Hide() => FullPlay("HideHudWorldMissionTip");

    protected override Task OnCreate()
    {
        MuiUtil.DisableAllPickingEvent(RootElement!, false);
        AudioManager.Play2DAudio("UI_Mission_StartBanner");
        return Task.CompletedTask;
    }
}
