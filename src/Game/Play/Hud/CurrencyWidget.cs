using static Veyra.Config.ConfigEnum;

namespace Veyra.Play.Hud;

/// <summary>Shows the player's cash in little room: amounts from a billion on are shortened.</summary>
public sealed class CurrencyWidget : UIWidget<CurrencyWidgetView>
{
    /// <summary>A billion yuan, in hundredths.</summary>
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
