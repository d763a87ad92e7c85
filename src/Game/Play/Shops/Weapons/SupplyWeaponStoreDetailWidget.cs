namespace Veyra.Play.Shops;

/// <summary>Sells a weapon that the player doesn't own yet.</summary>
public sealed class SupplyWeaponStoreDetailWidget : UIWidget<SupplyWeaponStoreDetailWidgetView>
{
    public void ShowWeaponDetail(ShopGoodData good, UIPanel page)
    {
        View.weaponNameLabelPro.value = good.Name;
        View.weaponDetailLabelPro.value = good.ItemBase?.description ?? "";
        View.priceAmountLabel.text = Prices.Show(good.Price);
        View.rarityGroup.Style.BackgroundColor = MuiUtil.GetQualityColor(MuiUtil.GetItemQuality(good.ItemId));
        View.purchaseButton.onClick = () => Buy(good, page).Forget();
    }

    /// <summary>Buys the weapon. The button can't be pressed again before the server has answered, which would buy a second one.</summary>
    async Task Buy(ShopGoodData good, UIPanel page)
    {
        View.purchaseButton.IsEnabled = false;
        var isBought = await Payment.Agree(page, good.Name, good.Price) && await StoreManager.Shop.Op.Buy((good, 1));
        if (isBought)
        {
            MuiUtil.ShowNotification("#购买成功", true);
            UIManager.Close(page).Forget();
        }
        else if (HasView)
            View.purchaseButton.IsEnabled = true;
    }
}
