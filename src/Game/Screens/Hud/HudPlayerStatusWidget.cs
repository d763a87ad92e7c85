using Engine;
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

[StandIn("health and armour")]
public sealed class HudPlayerStatusWidget : UIWidget
{
    public override WidgetEnum Name => WidgetEnum.HudPlayerStatusWidget;

    public override Type ViewType => typeof(HudPlayerStatusWidgetView);
}
