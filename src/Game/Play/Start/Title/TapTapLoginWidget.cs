namespace Veyra.Play.Start;

/// <summary>Button that logs in with the player's account at the store.</summary>
public sealed class TapTapLoginWidget : UIWidget<TapTapLoginWidgetView>
{
    protected override Task OnCreate()
    {
        View.loginButton.onClick = static () =>
        {
            // Ignores a second press.
            if (LaunchManager.GetCurrentState() is WaitingLogin)
                LaunchManager.Fire("StartLogin");
        };
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        var isWaiting = LaunchManager.GetCurrentState() is WaitingLogin;
        if (View.loginButton.IsEnabled == isWaiting)
            return;
        View.loginButton.IsEnabled = isWaiting;
        View.loginLabelLabel.Text = isWaiting ? "#登录" : "#登录中";
    }
}
