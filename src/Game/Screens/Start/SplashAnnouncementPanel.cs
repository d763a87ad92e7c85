/*
 * Opens at once and fills in the news when the answer comes, since OnOpen does not await Fill.
 */
using Engine;
using Veyra.Framework.UI;
using Veyra.NetModule;
using static Veyra.Localization.LocalizationManager;

namespace Veyra.Gameplay.Modules.UI;

/// The news of the city, as the login service has them.
public sealed class SplashAnnouncementPanel : UIPanel
{
    const string Url = "/platform/notice";

    public override PanelEnum Name => PanelEnum.SplashAnnouncement;

    public override Type ViewType => typeof(SplashAnnouncementView);

    internal static Task<Announcement> QueryAnnouncement() => PlatformService.Ask<Announcement>(Url, "");

    protected override Task OnOpen()
    {
        var view = (SplashAnnouncementView)_baseView!;
        view.closeButton.onClick = static () => UIManager.Close(PanelEnum.SplashAnnouncement).Forget();
        Fill(view).Forget();
        return Task.CompletedTask;
    }

    async Task Fill(SplashAnnouncementView view)
    {
        string text;
        try
        {
            // Missing and empty content both end in the translated "no announcement" text.
            text = (await QueryAnnouncement()).Content is { Length: > 0 } news ? news : Translate("暂无公告");
        }
        catch (IOException fault)
        {
            // An IOException is shown in place of the news; other exceptions are not caught here.
            text = fault.Message;
        }
        // The panel may have been closed during the query, and its label is then left alone.
        if (isOpen)
            view.messageLabel.Text = text;
    }
}
