/*
 * Shows the player's cash and writes it anew at each UpdateCurrencyAmount event, from OnCreate
 * until OnClear ends the subscription.
 */
using Veyra.Framework.Manager;
using Veyra.Framework.UI;
using static Veyra.Gameplay.Config.ConfigEnum;

namespace Veyra.Gameplay.Modules.UI;

/// Cash in a narrow place: from a billion on, only how many of them.
public sealed class CurrencyWidget : UIWidget
{
    /// In hundredths.
    const long Billion = 100_000_000_000;

    public override WidgetEnum Name => WidgetEnum.None;

    public override Type ViewType => typeof(CurrencyWidgetView);

    protected override Task OnCreate()
    {
        SetCurrencyAmount();
        EventManager.Subscribe(EventId.UpdateCurrencyAmount, SetCurrencyAmount);
        return Task.CompletedTask;
    }

    protected override void OnClear() => EventManager.Unsubscribe(EventId.UpdateCurrencyAmount, SetCurrencyAmount);

    void SetCurrencyAmount()
    {
        var cash = MoneyManager.GetMoney(MoneyType.Cash);
        // Decimal keeps the fraction that a division of whole numbers would drop: 123,456,789,012
        // hundredths give 1.23B. Smaller sums are shown in whole units with separators.
        var text = cash >= Billion ? $"{Math.Round((decimal)cash / Billion, 2)}B" : $"{MoneyManager.GetMoneyInt():N0}";
        var label = ((CurrencyWidgetView)_baseView!).currencyAmountLabelPro;
        // The label and its background copy must carry the same text.
        label.label.Text = label.background.Text = text;
    }
}
