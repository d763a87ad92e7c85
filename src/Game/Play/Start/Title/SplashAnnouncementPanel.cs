/*
 * Opening the panel starts a query that isn't awaited, and its reply fills the message label
 * later. Empty news becomes a standard phrase, and a connection fault is shown as the text itself.
 */
using Veyra.Protocol;

namespace Veyra.Play.Start;

/// <summary>Shows the news from the login service at the title.</summary>
public sealed class SplashAnnouncementPanel : UIPanel<SplashAnnouncementView>
{
    const string Url = "/platform/notice";

    /// <summary>
    /// SplashScreenPanel calls this too, to learn from the same reply whether the service is
    /// closed.
    /// </summary>
    internal static Task<Announcement> QueryAnnouncement() => PlatformService.Ask<Announcement>(Url, "");

    protected override Task OnOpen()
    {
        View.closeButton.onClick = static () => UIManager.Close(PanelEnum.SplashAnnouncement).Forget();
        Fill(View).Forget();
        return Task.CompletedTask;
    }

    async Task Fill(SplashAnnouncementView view)
    {
        string text;
        try
        {
            text = (await QueryAnnouncement()).Content is { Length: > 0 } news ? news : "#暂无公告";
        }
        catch (IOException fault)
        {
            text = fault.Message;
        }
        // The player may have closed the panel before the reply came.
        if (isOpen)
            view.messageLabel.Text = text;
    }
}
