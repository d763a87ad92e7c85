/*
 * Fills a slot that is reused for different items as the list changes. SetItem renews the click
 * handler, marks, amount, price and weight on each call, and goes on to name, colour and picture
 * only if the config id differs from the one shown.
 */
using System.Globalization;

namespace Veyra.Play.Matches;

/// <summary>An item that the player can take along or leave.</summary>
public sealed class ConfigItemSlotWidget : UIWidget<ConfigItemSlotWidgetView>
{
    int shown = -1;

    public void SetItem(Inventory.Item item, bool isTaken, Action<int> choose)
    {
        // The handler keeps the bag index, which is what the panel's selection consists of.
        var cell = item.Index;
        View.configItemSlotButton.onClick = () => choose(cell);
        View.configItemSlotButton.SetClass("selected", isTaken);
        View.configItemSlotButton.SetClass("broken", StoreBackpackData.IsBroken(item));
        View.countLabelPro.value = item.Amount > 1 ? $"{item.Amount}" : "";
        View.itemPriceLabelPro.value = $"¥{MuiUtil.GetMoneyIntString(item.GetItemPrice() * item.Amount)}";
        // Guns show rounds instead of a weight, as WeightOf counts them as 0.
        View.weightLabelPro.value = item is ItemWeapon gun ? RoundsOf(gun)
            : string.Create(CultureInfo.InvariantCulture, $"{ConfigPanel.WeightOf(item):0.0} kg");
        if (shown == item.CfgId)
            return;
        shown = item.CfgId;
        View.itemNameLabelPro.value = item.ItemBase?.displayName ?? "";
        View.rarityGroup.Style.BackgroundColor = MuiUtil.GetQualityColor(MuiUtil.GetItemQuality(item.CfgId));
        MuiUtil.ShowPicture(View.itemImage, item.Cfg?.icon).Forget();
    }

    /// <summary>Returns the rounds in the magazine and in the bag. Empty for weapons without ammunition.</summary>
    static string RoundsOf(ItemWeapon weapon)
    {
        if (weapon.WeaponData?.GunProperty is not { MaxBulletNum: > 0 } gun)
            return "";
        var isEndless = TraditionalMagazineComp.IsEndlessKind(gun.BulletType);
        var spare = isEndless ? 0 : StoreManager.Backpack.Data.GetItemAmount(gun.BulletId);
        // With 12 of 30 rounds loaded and 90 spare this gives "12/30 + 90". The notice appears if
        // magazine and bag are both empty, but not for endless kinds, whose spare of 0 is a mere
        // placeholder.
        return !isEndless && gun.NowBulletNum + spare == 0 ? "#没有弹药"
            : $"{gun.NowBulletNum}/{gun.MaxBulletNum} + {(isEndless ? "∞" : spare)}";
    }
}
