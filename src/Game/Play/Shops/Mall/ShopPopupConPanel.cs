/*
 * Puts the details of one pack into the panel and acts on the two buttons: cancelling closes it,
 * while buying closes it, orders one piece and reports the amount if that succeeded.
 */
namespace Veyra.Play.Shops;

/// <summary>Asks for confirmation before diamonds are spent.</summary>
public sealed class ShopPopupConPanel : UIPanel<ShopPopupConView>
{
    ShopDollarPopupWidget? question;

    public async Task Init(ShopGoodData good)
    {
        if (await UIManager.CreateWidget<ShopDollarPopupWidget>() is not { } made || !HasView)
            return;
        // Init may run again on the same panel, so the former widget is cleared before it is
        // replaced.
        question?.Clear();
        question = made;
        made.Init(good, () => UIManager.Close(this).Forget(), () => Buy(good).Forget());
        View.contentGroup.Clear();
        View.contentGroup.Add(made.RootElement!);
    }

    protected override void OnClear() => question?.Clear();

    async Task Buy(ShopGoodData good)
    {
        UIManager.Close(this).Forget();
        if (await StoreManager.Shop.Op.Buy((good, 1)) && await UIManager.Open<ShopPurchasedTipPanel>() is { } told)
            told.Init(good.Amount);
    }
}
