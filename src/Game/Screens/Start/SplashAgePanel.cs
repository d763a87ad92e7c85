using Engine;
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// Why the game is meant for players from a certain age on.
public sealed class SplashAgePanel : UIPanel
{
    public override PanelEnum Name => PanelEnum.SplashAge;

    public override Type ViewType => typeof(SplashAgeView);

    protected override Task OnOpen()
    {
        ((SplashAgeView)_baseView!).closeButton.onClick = static () => UIManager.Close(PanelEnum.SplashAge).Forget();
        return Task.CompletedTask;
    }
}
