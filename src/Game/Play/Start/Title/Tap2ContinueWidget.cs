namespace Veyra.Play.Start;

/// The way into the city, for who is logged in.
public sealed class Tap2ContinueWidget : UIWidget<Tap2ContinueWidgetView>
{
    protected override Task OnCreate()
    {
        View.continueButton.onClick = static () =>
        {
            // Impatient players press twice.
            if (LaunchManager.GetCurrentState() is Login)
                LaunchManager.Fire("LoginSuccess");
        };
        return Task.CompletedTask;
    }
}
