/*
 * Gives the north mark its view; MiniMapWidget moves it along the rim.
 */
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

public sealed class MiniMapNorthWidget : UIWidget
{
    public override WidgetEnum Name => WidgetEnum.None;

    public override Type ViewType => typeof(MiniMapNorthWidgetView);
}
