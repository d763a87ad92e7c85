namespace Veyra.Play.Hud;

/// <summary>Shows an amount of money with a title.</summary>
public sealed class PlayerValueWidget : UIWidget<PlayerValueWidgetView>
{
    public void SetTitle(string title) => View.valueTitleLabel.text = title;

    public void SetValue(long money) => View.valueAmountLabel.text = MuiUtil.GetMoneyIntString(money);

    protected override Task OnCreate()
    {
        View.valueAmountLabel.text = "--";
        return Task.CompletedTask;
    }
}
