/*
 * Connects the title's buttons to the panels and calls behind them. Logging out goes through a
 * yes/no question first.
 */
namespace Veyra.Play.Start;

/// <summary>Buttons of the title: settings, news, language and logout. The repair button has no function.</summary>
public sealed class FuntionBarWidget : UIWidget<FuntionBarWidgetView>
{
    protected override Task OnCreate()
    {
        View.settingsButton.onClick = static () => UIManager.Open<SettingsPanel>().Forget();
        View.announcementButton.onClick = static () => UIManager.Open<SplashAnnouncementPanel>().Forget();
        View.repairButton.IsEnabled = false;
        // Steps to the next language and wraps at the end: with 3 languages, index 2 gives (2 + 1)
        // % 3 = 0.
        View.languageButton.onClick = static () =>
            SettingUICreateHelper.OnLanguageChange((SettingUICreateHelper.Chosen + 1) % SettingUICreateHelper.Languages.Length);
        View.logOutButton.onClick = static () => AskToLogOut().Forget();
        return Task.CompletedTask;
    }

    static async Task AskToLogOut()
    {
        if (!await SplashPopUpsPanel.Ask("系统提示", "确定要退出当前账号吗？", "取消", "确认"))
            return;
        LoginManager.Logout(needClearLoginInfo: true);
        LaunchManager.Fire("LoginFail");
        // SplashScreenPanel listens for this event and then hides this bar and offers the login
        // again.
        EventManager.SendEvent(ConnectionEvents.LogoutSuccess);
    }
}
