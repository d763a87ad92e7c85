/*
 * Turns raw byte counts into the texts and bar of the download display. The constructor binds the
 * view and hides the detail elements; ShowDownload reveals them, while ShowPatchInfo changes only
 * the status text. The fields lastTime and lastBytes carry the previous speed sample from one
 * ShowDownload call to the next.
 */
using Engine.Interface;

namespace Veyra.Play.Start.Update;

/// <summary>Shows the current step, and during a download the progress, total size and speed.</summary>
sealed class UpdateDownloadingWidget
{
    static readonly string[] units = ["{0} 字节", "{0} KB", "{0} MB", "{0} GB"];

    readonly UpdateDownloadingWidgetView view = new();
    readonly MLabelPro status;
    readonly Element[] details;
    double lastTime;
    long lastBytes;

    internal UpdateDownloadingWidget(Element root)
    {
        view.Init(root);
        status = root.Find<MLabelPro>("downloadStatusLabel")!;
        details = [root.Find<Element>("speedInfo")!, root.Find<Element>("dividerCon")!, view.totalSizeLabelPro, view.downloadedSizeLabelPro,
            view.downloadProbProgressBar];
        ShowDetails(false);
    }

    internal void ShowPatchInfo(string info) => status.value = LocalizationManager.Mark(info);

    internal void ShowDetails(bool isShown)
    {
        foreach (var detail in details)
            detail.Style.Visibility = isShown ? Visibility.Visible : Visibility.Hidden;
    }

    internal void ShowDownload(long bytes, long totalBytes, float share)
    {
        ShowDetails(true);
        view.downloadProbProgressBar.SetValue(share);
        view.downloadedSizeLabelPro.value = FormatFileSize(bytes);
        view.totalSizeLabelPro.value = FormatFileSize(totalBytes);
        var passed = Time.UnscaledNow - lastTime;
        if (passed < 1)
            return;
        // Averages over the time since the last sample, at least one second, so frequent calls
        // don't make the figure flicker: 3 MB more after 1.5 seconds gives 2 MB per second.
        view.speedValueLabelPro.value = Phrase.Of("{0}/秒", FormatFileSize((long)((bytes - lastBytes) / passed)));
        lastTime = Time.UnscaledNow;
        lastBytes = bytes;
    }

    internal static string FormatFileSize(long bytes)
    {
        // Negative input, such as a speed after the byte count fell, counts as 0.
        var value = (double)Math.Max(bytes, 0);
        var unit = 0;
        // 1536 is divided once and gives 1.5 KB. The unit stops at GB, so larger values keep
        // growing in GB.
        for (; value >= 1024 && unit < units.Length - 1; unit++)
            value /= 1024;
        return Phrase.Of(units[unit], Math.Round(value, 2));
    }
}
