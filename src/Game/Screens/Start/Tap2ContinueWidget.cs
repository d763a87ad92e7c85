using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

public sealed class Tap2ContinueWidget : UIWidget
{
    public override WidgetEnum Name => WidgetEnum.Tap2ContinueWidget;

    public override Type ViewType => typeof(Tap2ContinueWidgetView);

    internal Tap2ContinueWidgetView View => (Tap2ContinueWidgetView)_baseView!;
}
