/*
 * Driven by two events: one carries only a title, the other a title with sizes. The progress bar
 * stays hidden until the first event with sizes arrives, so a step without measurable progress,
 * such as the shader warmup in SplashScreenPanel, shows just its title.
 */
using System.Globalization;
using Engine.Interface;

namespace Veyra.Play.Start;

/// <summary>Shows the progress of a step that the title waits for.</summary>
public sealed class UpdateDownloadingWidget : UIWidget<UpdateDownloadingWidgetView>
{
    protected override Task OnCreate()
    {
        RootElement!.Find<Element>("speedInfo")!.IsShown = false;
        SetUpdateInfoShowStatus(false);
        Listen(StartEvents.SetUpdateDownloadingInfo, ShowSpeedInfo);
        // The same method name is registered twice; the event's parameters select the overload.
        Listen(StartEvents.SetUpdateDownloadingInfoTitle, ShowSpeedInfo);
        return Task.CompletedTask;
    }

    void SetUpdateInfoShowStatus(bool isShown) =>
        RootElement!.Find<Element>("downloadInfo")!.IsShown = View.downloadProbProgressBar.IsShown = isShown;

    void ShowSpeedInfo(string title, int totalSize, int downloadedSize)
    {
        SetUpdateInfoShowStatus(true);
        ShowSpeedInfo(title);
        // The cast comes before the division, so 1 of 4 gives 0.25; dividing integers would give
        // 0.
        View.downloadProbProgressBar.SetValue((float)downloadedSize / totalSize);
        View.totalSizeLabelPro.value = totalSize.ToString(CultureInfo.InvariantCulture);
        View.downloadedSizeLabelPro.value = downloadedSize.ToString(CultureInfo.InvariantCulture);
    }

    void ShowSpeedInfo(string title) => RootElement!.Find<MLabelPro>("downloadStatusLabel")!.value = title;
}
