/*
 * Shows the login button and leaves its click to SplashScreenPanel, which reaches it through View.
 */
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

public sealed class TapTapLoginWidget : UIWidget
{
    public override WidgetEnum Name => WidgetEnum.TapTapLoginWidget;

    public override Type ViewType => typeof(TapTapLoginWidgetView);

    internal TapTapLoginWidgetView View => (TapTapLoginWidgetView)_baseView!;
}
