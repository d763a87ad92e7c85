/*
 * Writes a title and a money amount into two labels of its view; the amount reads "--" from
 * creation until SetValue puts in a number formatted by MuiUtil.
 */
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// An amount with a title.
public sealed class PlayerValueWidget : UIWidget
{
    public override WidgetEnum Name => WidgetEnum.PlayerValueWidget;

    public override Type ViewType => typeof(PlayerValueWidgetView);

    PlayerValueWidgetView View => (PlayerValueWidgetView)_baseView!;

    public void SetTitle(string title) => View.valueTitleLabel.text = title;

    public void SetValue(long money) => View.valueAmountLabel.text = MuiUtil.GetMoneyIntString(money);

    protected override Task OnCreate()
    {
        View.valueAmountLabel.text = "--";
        return Task.CompletedTask;
    }
}
