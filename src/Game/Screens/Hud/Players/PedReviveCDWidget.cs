using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// Somebody who is being helped up.
public sealed class PedReviveCDWidget : PedMarkWidget
{
    public override WidgetEnum Name => WidgetEnum.PedReviveCDWidget;

    public override Type ViewType => typeof(PedReviveCDWidgetView);
}
