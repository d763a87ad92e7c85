namespace Veyra.Play.Start;

/// Begins a login with the player's account at the store.
public sealed class TapTapLoginWidget : UIWidget<TapTapLoginWidgetView>
{
    protected override Task OnCreate()
    {
        View.loginButton.onClick = static () =>
        {
            // Impatient players press twice.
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
