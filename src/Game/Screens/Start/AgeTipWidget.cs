using Engine;
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// From which age on the game is meant for one.
public sealed class AgeTipWidget : UIWidget
{
    public override WidgetEnum Name => WidgetEnum.AgeTipWidget;

    public override Type ViewType => typeof(AgeTipWidgetView);

    protected override Task OnCreate()
    {
        ((AgeTipWidgetView)_baseView!).ageTipButton.onClick = static () => UIManager.Open<SplashAgePanel>().Forget();
        return Task.CompletedTask;
    }
}
