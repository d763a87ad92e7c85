using Engine;
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// Health and armour, as arcs around the map. What was lost stays pale for a moment before it goes.
[StandIn("the player's health and armour")]
public sealed class HudPlayerStatusWidget : UIWidget
{
    public override WidgetEnum Name => WidgetEnum.HudPlayerStatusWidget;

    public override Type ViewType => typeof(HudPlayerStatusWidgetView);
}
