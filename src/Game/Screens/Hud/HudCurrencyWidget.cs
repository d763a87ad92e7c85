using Engine;
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

[StandIn("money")]
public sealed class HudCurrencyWidget : UIWidget
{
    public override WidgetEnum Name => WidgetEnum.HudCurrencyWidget;

    public override Type ViewType => typeof(HudCurrencyWidgetView);
}
