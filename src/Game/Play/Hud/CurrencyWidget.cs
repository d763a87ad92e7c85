using static Veyra.Config.ConfigEnum;

namespace Veyra.Play.Hud;

/// Cash in a narrow place: from a billion on, only how many of them.
public sealed class CurrencyWidget : UIWidget<CurrencyWidgetView>
{
    /// In hundredths.
    const long Billion = 100_000_000_000;

    protected override Task OnCreate()
    {
        SetCurrencyAmount();
        Listen(InventoryEvents.UpdateCurrencyAmount, SetCurrencyAmount);
        return Task.CompletedTask;
    }

    void SetCurrencyAmount()
    {
        var cash = MoneyManager.GetMoney(MoneyType.Cash);
        var text = cash >= Billion ? $"{Math.Round((decimal)cash / Billion, 2)}B" : $"{MoneyManager.GetMoneyInt():N0}";
        var label = View.currencyAmountLabelPro;
        label.label.Text = label.background.Text = text;
    }
}
