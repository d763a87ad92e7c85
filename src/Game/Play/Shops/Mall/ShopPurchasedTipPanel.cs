namespace Veyra.Play.Shops;

/// <summary>Shows the amount of money that was bought.</summary>
public sealed class ShopPurchasedTipPanel : UIPanel<ShopPurchasedTipView>
{
    /// <summary>Sets the amount in whole yuan.</summary>
    public void Init(int amount) => View.purchasedAmountLabelPro.value = $"{amount:N0}";

    protected override Task OnOpen()
    {
        View.continueButton.onClick = () => UIManager.Close(this).Forget();
        return Task.CompletedTask;
    }
}
