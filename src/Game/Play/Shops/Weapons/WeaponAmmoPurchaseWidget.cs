namespace Veyra.Play.Shops;

/// <summary>A weapon in a shop, with its price or a note that the player already owns it.</summary>
public sealed class WeaponAmmoPurchaseWidget : UIWidget<WeaponAmmoPurchaseWidgetView>
{
    public void RefreshWeaponInfo(ShopGoodData good)
    {
        var isOwned = StoreManager.Backpack.Data.GetItemAmount(good.ItemId) > 0;
        View.weaponAmmoPurchaseButton.SetClass("owned", isOwned);
        View.weaponAmmoPurchaseButton.SetClass("dear", good.Price > MoneyManager.GetMoney(Config.ConfigEnum.MoneyType.Cash));
        View.weaponAmmoPurchaseButton.onClick = () => SupplyWeaponStorePanel.Open(good.ItemId, good).Forget();
        View.weaponNameLabelPro.value = good.Name;
        View.priceLabelPro.value = Prices.Show(good.Price);
        View.rarityGroup.Style.BackgroundColor = MuiUtil.GetQualityColor(MuiUtil.GetItemQuality(good.ItemId));
        var weapon = StoreManager.Backpack.Data.GetItemByCfgId(good.ItemId) as ItemWeapon;
        var rounds = weapon is { WeaponData.GunProperty: { MaxBulletNum: > 0 } own } ? own : null;
        View.currentLabelPro.value = rounds == null ? "" : $"{rounds.NowBulletNum}";
        View.maxLabelPro.value = rounds == null ? "" : $"/ {rounds.MaxBulletNum}";
        View.ammoCountGroup.IsShown = isOwned;
        MuiUtil.ShowPicture(View.weaponImage, MuiUtil.GetItemIcon(good.ItemId)).Forget();
    }
}
