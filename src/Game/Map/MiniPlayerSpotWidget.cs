using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// The player on the small map.
public sealed class MiniPlayerSpotWidget : UIWidget
{
    public override WidgetEnum Name => WidgetEnum.MiniPlayerSpotWidget;

    public override Type ViewType => typeof(MiniPlayerSpotWidgetView);
}
