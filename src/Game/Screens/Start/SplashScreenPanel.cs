/*
 * Leads the player through the title in two steps, login and continue, of which one is visible at
 * a time. OnOpen places the widgets and sets their handlers, and OnShow logs in unasked when login
 * data is stored. A click on continue completes goOn, which ends the wait of whoever called
 * WaitForPlayer.
 */
using Engine.Interface;
using Veyra.Framework.UI;
using Veyra.Gameplay.Flow;

namespace Veyra.Gameplay.Modules.UI;

/// The title: log in, then go on into the city.
public sealed class SplashScreenPanel : UIPanel
{
    readonly TaskCompletionSource goOn = new();
    TapTapLoginWidget? login;
    Tap2ContinueWidget? next;

    public override PanelEnum Name => PanelEnum.SplashScreen;

    public override Type ViewType => typeof(SplashScreenView);

    SplashScreenView View => (SplashScreenView)_baseView!;

    /// Until he is logged in and wants to go on.
    public Task WaitForPlayer() => goOn.Task;

    protected override async Task OnOpen()
    {
        login = await Place<TapTapLoginWidget>(View.tapTapLoginGroup);
        next = await Place<Tap2ContinueWidget>(View.tap2ContinueGroup);
        await Place<VersionNumberWidget>(View.verGroup);
        View.serverDisplayButton.Style.Display = Display.None;
        login!.View.loginButton.onClick = () => _ = Login();
        // TrySetResult, as a second click would make SetResult throw.
        next!.View.continueButton.onClick = () => goOn.TrySetResult();
        ShowStep(isLoggedIn: false);
    }

    protected override async Task OnShow()
    {
        if (LoginManager.CheckHasLoginInfo())
            await Login();
    }

    /// <summary>
    /// Login gives null on success and otherwise the text of the fault, which goes into the
    /// question. Each "try again" runs the method anew, until a login works or the player cancels.
    /// </summary>
    async Task Login()
    {
        // Blocks a second login while this one is under way.
        login!.View.loginButton.IsEnabled = false;
        var fault = await LoginManager.Login();
        // The panel can close during the wait; its widgets are not touched after that.
        if (!isOpen)
            return;
        login.View.loginButton.IsEnabled = true;
        ShowStep(isLoggedIn: fault == null);
        if (fault != null && await SplashPopUpsPanel.Ask("登录失败 Login failed", fault, "取消 Cancel", "重试 Try again"))
            await Login();
    }

    void ShowStep(bool isLoggedIn)
    {
        View.tapTapLoginGroup.Style.Display = isLoggedIn ? Display.None : Display.Flex;
        View.tap2ContinueGroup.Style.Display = isLoggedIn ? Display.Flex : Display.None;
    }

    /// <summary>
    /// Adds nothing to the group when the widget could not be made, and returns null then.
    /// </summary>
    static async Task<T?> Place<T>(Element group) where T : UIWidget, new()
    {
        var widget = await UIManager.CreateWidget<T>();
        if (widget?.RootElement is { } root)
            group.Add(root);
        return widget;
    }
}
