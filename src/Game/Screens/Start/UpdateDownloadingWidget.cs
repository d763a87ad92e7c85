/*
 * Shows the progress of a download from two events, one with title and sizes, one with a title
 * alone. Bar and sizes stay hidden until the first event that has sizes, while a title alone
 * changes just the status text. The subscriptions last from OnCreate to OnClear.
 */
using System.Globalization;
using Engine.Interface;
using Veyra.Framework.Manager;
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// How far something has come for which the title waits.
public sealed class UpdateDownloadingWidget : UIWidget
{
    public override WidgetEnum Name => WidgetEnum.UpdateDownloadingWidget;

    public override Type ViewType => typeof(UpdateDownloadingWidgetView);

    UpdateDownloadingWidgetView View => (UpdateDownloadingWidgetView)_baseView!;

    protected override Task OnCreate()
    {
        RootElement!.Find<Element>("speedInfo")!.Style.Display = Display.None;
        SetUpdateInfoShowStatus(Display.None);
        // Both handlers have the same name; the type arguments pick the overload, and OnClear has
        // to repeat them to remove the right one.
        EventManager.Subscribe<string, int, int>(EventId.SetUpdateDownloadingInfo, ShowSpeedInfo);
        EventManager.Subscribe<string>(EventId.SetUpdateDownloadingInfoTitle, ShowSpeedInfo);
        return Task.CompletedTask;
    }

    protected override void OnClear()
    {
        EventManager.Unsubscribe<string, int, int>(EventId.SetUpdateDownloadingInfo, ShowSpeedInfo);
        EventManager.Unsubscribe<string>(EventId.SetUpdateDownloadingInfoTitle, ShowSpeedInfo);
    }

    void SetUpdateInfoShowStatus(Display display) =>
        RootElement!.Find<Element>("downloadInfo")!.Style.Display = View.downloadProbProgressBar.Style.Display = display;

    void ShowSpeedInfo(string title, int totalSize, int downloadedSize)
    {
        SetUpdateInfoShowStatus(Display.Flex);
        ShowSpeedInfo(title);
        // The cast comes before the division, which would otherwise be one of whole numbers: 50 of
        // 200 gives 0.25, not 0.
        View.downloadProbProgressBar.SetValue((float)downloadedSize / totalSize);
        View.totalSizeLabelPro.value = totalSize.ToString(CultureInfo.InvariantCulture);
        View.downloadedSizeLabelPro.value = downloadedSize.ToString(CultureInfo.InvariantCulture);
    }

    void ShowSpeedInfo(string title) => RootElement!.Find<MLabelPro>("downloadStatusLabel")!.value = title;
}
