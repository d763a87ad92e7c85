namespace Veyra.Play.Shops;

/// So much has come.
public sealed class ShopPurchasedTipPanel : UIPanel<ShopPurchasedTipView>
{
    /// In whole units.
    public void Init(int amount) => View.purchasedAmountLabelPro.value = $"{amount:N0}";

    protected override Task OnOpen()
    {
        View.continueButton.onClick = () => UIManager.Close(this).Forget();
        return Task.CompletedTask;
    }
}
