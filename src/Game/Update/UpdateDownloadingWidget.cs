/*
 * Fills the download part of the splash screen. ShowPatchInfo sets the line for the current step,
 * while ShowDownload reveals the details and refreshes sizes, bar and speed. The speed is measured
 * between calls, from the time and byte count kept at its last refresh.
 */
using System.Globalization;
using Engine;
using Engine.Interface;
using Veyra.Framework.UI;

namespace Veyra.Update;

/// Says which step runs, and while something is downloaded how much, of how much, and how fast.
sealed class UpdateDownloadingWidget
{
    static readonly string[] units = ["字节", "千字节", "兆字节", "吉字节"];

    readonly UpdateDownloadingWidgetView view = new();
    readonly MLabelPro status;
    /// <summary>
    /// What only makes sense during a download. The status label is not among them and stays
    /// visible.
    /// </summary>
    readonly Element[] details;
    double lastTime;
    long lastBytes;

    internal UpdateDownloadingWidget(Element root)
    {
        // Init must come first, because details takes elements from the view; ShowDetails in turn
        // needs details.
        view.Init(root);
        status = root.Find<MLabelPro>("downloadStatusLabel")!;
        details = [root.Find<Element>("speedInfo")!, root.Find<Element>("dividerCon")!, view.totalSizeLabelPro, view.downloadedSizeLabelPro, view.downloadProbProgressBar];
        ShowDetails(false);
    }

    internal void ShowPatchInfo(string info) => status.value = UpdateLanguageConfig.Translate(info);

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
        // Sizes and bar follow each call, but the speed waits for at least a second, which keeps
        // the number readable and the division away from tiny times.
        if (passed < 1)
            return;
        // An average since the last refresh: 3145728 bytes in 1.5 s are 2097152 a second, shown as
        // 2 兆字节/秒. If the byte count falls, as when a new download begins, the negative speed is
        // shown as 0.
        view.speedValueLabelPro.value = FormatFileSize((long)((bytes - lastBytes) / passed)) + "/秒";
        (lastTime, lastBytes) = (Time.UnscaledNow, bytes);
    }

    internal static string FormatFileSize(long bytes)
    {
        var (value, unit) = ((double)Math.Max(bytes, 0), 0);
        // Stops at the last unit, so 5120 吉字节 is not divided further. 1023 stays in bytes, and
        // 1536 becomes 1.5 千字节.
        for (; value >= 1024 && unit < units.Length - 1; unit++)
            value /= 1024;
        // The invariant culture gives a decimal point on each system; at most two decimals are
        // shown.
        return string.Create(CultureInfo.InvariantCulture, $"{value:0.##} {UpdateLanguageConfig.Translate(units[unit])}");
    }
}
