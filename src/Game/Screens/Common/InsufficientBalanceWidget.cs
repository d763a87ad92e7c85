/*
 * Shows a message that the caller supplies; SetInfo writes straight to the view, which must exist
 * by then.
 */
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

public sealed class InsufficientBalanceWidget : UIWidget
{
    public override WidgetEnum Name => WidgetEnum.InsufficientBalanceWidget;

    public override Type ViewType => typeof(InsufficientBalanceWidgetView);

    public void SetInfo(string info) => ((InsufficientBalanceWidgetView)_baseView!).insufficientBalanceLabel.Text = info;
}
