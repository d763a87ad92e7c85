/*
 * RefreshWeaponInfo fills the entry from a good, the bag and the player's cash, and a click opens
 * SupplyWeaponStorePanel for that good.
 */
namespace Veyra.Play.Shops;

/// <summary>A weapon in a shop, with its price or the rounds that the player carries if he already owns it.</summary>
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
        var ammo = WeaponFigures.AmmoOf(good.ItemId);
        var isEndless = WeaponFigures.IsEndless(good.ItemId);
        // Adds up the carried rounds of all fitting ammunition IDs. With 90 carried and a magazine
        // of 30 the labels read 90 and / 30; endless ammunition shows only the sign, and a weapon
        // without ammunition leaves both empty.
        View.currentLabelPro.value = ammo.Count == 0 ? "" : isEndless ? "∞" : $"{ammo.Sum(StoreManager.Backpack.Data.GetItemAmount)}";
        View.maxLabelPro.value = ammo.Count == 0 || isEndless ? "" : $"/ {WeaponFigures.Rounds(good.ItemId)}";
        View.ammoCountGroup.IsShown = isOwned;
        MuiUtil.ShowPicture(View.weaponImage, MuiUtil.GetItemIcon(good.ItemId)).Forget();
    }
}
