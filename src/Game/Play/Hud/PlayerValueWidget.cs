namespace Veyra.Play.Hud;

/// <summary>Shows an amount of money with a title and a sign.</summary>
public sealed class PlayerValueWidget : UIWidget<PlayerValueWidgetView>
{
    public void SetTitle(string title, string sign)
    {
        View.valueTitleLabel.text = title;
        MuiUtil.ShowPicture(View.valueIconImage, $"UI/Signs/{sign}.sign").Forget();
    }

    public void SetValue(long money) => View.valueAmountLabel.text = MuiUtil.GetMoneyIntString(money);

    protected override Task OnCreate()
    {
        View.valueAmountLabel.text = "--";
        return Task.CompletedTask;
    }
}
