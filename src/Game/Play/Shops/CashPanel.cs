/*
 * Displays the player's cash and diamonds, read once when the panel opens and again at each
 * UpdateCurrencyAmount event.
 */
namespace Veyra.Play.Shops;

/// <summary>Shows the player's cash above the panels of shops.</summary>
public sealed class CashPanel : UIPanel<CashView>
{
    public override bool GoBack() => false;

    protected override Task OnOpen()
    {
        MuiUtil.DisableAllPickingEvent(RootElement!, exceptButton: false);
        Listen(InventoryEvents.UpdateCurrencyAmount, ShowCurrentCash);
        ShowCurrentCash();
        return Task.CompletedTask;
    }

    void ShowCurrentCash()
    {
        var diamonds = MoneyManager.GetMoney(Config.ConfigEnum.MoneyType.Diamond);
        // The diamonds are hidden at a balance of 0, while cash is shown at any balance.
        View.diaGroup.IsShown = diamonds > 0;
        View.diaLabelPro.value = $"{diamonds:N0}";
        View.currencyLabelPro.value = Prices.Show(MoneyManager.GetMoney(Config.ConfigEnum.MoneyType.Cash));
    }
}
