using Engine.Interface;

namespace Veyra.Play.Shops;

/// The player's cash, over the screens of shops.
public sealed class CashPanel : UIPanel<CashView>
{
    public override bool GoBack() => false;

    protected override Task OnOpen()
    {
        MuiUtil.DisableAllPickingEvent(RootElement!, exceptButton: false);
        View.diaGroup.Style.Display = Display.None;
        Listen(InventoryEvents.UpdateCurrencyAmount, ShowCurrentCash);
        ShowCurrentCash();
        return Task.CompletedTask;
    }

    void ShowCurrentCash() => View.currencyLabelPro.value = Prices.Show(MoneyManager.GetMoney(Config.ConfigEnum.MoneyType.Cash));
}
