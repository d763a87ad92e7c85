namespace Veyra.Play.Start;

/// <summary>Button that leads a logged-in player into the city.</summary>
public sealed class Tap2ContinueWidget : UIWidget<Tap2ContinueWidgetView>
{
    protected override Task OnCreate()
    {
        View.continueButton.onClick = static () =>
        {
            // Ignores a second press.
            if (LaunchManager.GetCurrentState() is Login)
                LaunchManager.Fire("LoginSuccess");
        };
        return Task.CompletedTask;
    }
}
