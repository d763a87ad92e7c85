/*
 * Wires the buttons of the title's side bar: two open panels, one logs out after a question, and
 * repair is switched off.
 */
using Engine;
using Veyra.Framework.Manager;
using Veyra.Framework.UI;
using Veyra.Gameplay.Flow;

namespace Veyra.Gameplay.Modules.UI;

/// What else one can do at the title.
[StandIn("the repair of damaged files")]
public sealed class FuntionBarWidget : UIWidget
{
    public override WidgetEnum Name => WidgetEnum.FuntionBarWidget;

    public override Type ViewType => typeof(FuntionBarWidgetView);

    protected override Task OnCreate()
    {
        var view = (FuntionBarWidgetView)_baseView!;
        view.settingsButton.onClick = static () => UIManager.Open<SettingsPanel>().Forget();
        view.announcementButton.onClick = static () => UIManager.Open<SplashAnnouncementPanel>().Forget();
        view.repairButton.IsEnabled = false;
        view.logOutButton.onClick = static () => AskToLogOut().Forget();
        return Task.CompletedTask;
    }

    /// <summary>
    /// Nothing happens unless the player confirms. The login goes first, together with its saved
    /// data, because SplashScreenPanel logs in by itself when it finds some; only then do the
    /// launch flow and the listeners hear of it.
    /// </summary>
    static async Task AskToLogOut()
    {
        if (!await SplashPopUpsPanel.Ask("系统提示", "确定要退出当前账号吗？", "取消", "确认"))
            return;
        LoginManager.Logout(needClearLoginInfo: true);
        LaunchManager.Fire("LoginFail");
        EventManager.SendEvent(EventId.LogoutSuccess);
    }
}
