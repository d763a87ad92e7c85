using Veyra.Framework.UI;
using Veyra.Gameplay.Flow;

namespace Veyra.Gameplay.Modules.UI;

/// The way into the city, for who is logged in.
public sealed class Tap2ContinueWidget : UIWidget
{
    public override WidgetEnum Name => WidgetEnum.Tap2ContinueWidget;

    public override Type ViewType => typeof(Tap2ContinueWidgetView);

    protected override Task OnCreate()
    {
        ((Tap2ContinueWidgetView)_baseView!).continueButton.onClick = static () =>
        {
            // Impatient players press twice.
            if (LaunchManager.GetCurrentState() is Login)
                LaunchManager.Fire("LoginSuccess");
        };
        return Task.CompletedTask;
    }
}
