using Veyra.Framework.UI;
using Veyra.Gameplay.Modules.BigWorld;

namespace Veyra.Gameplay.Modules.UI;

/// Somebody who needs help, and for how long it can still come.
public sealed class PedNearDeathCDWidget : PedMarkWidget
{
    public override WidgetEnum Name => WidgetEnum.PedNearDeathCDWidget;

    public override Type ViewType => typeof(PedNearDeathCDWidgetView);

    internal void SetTimeLeft(PersonRevivalData revival) =>
        ((PedNearDeathCDWidgetView)_baseView!).nearDeathCDDiamondProgress.SetValue(DyingProgressWidget.TimeLeft(revival));
}
