using Engine.Interface;
using Veyra.Config;

namespace Veyra.Play.Controls;

/// <summary>A slot of the weapon wheel. Shows the item chosen in the slot, or the name of what belongs there.</summary>
public sealed class WheelOptionWidget : UIWidget<WheelOptionWidgetView>
{
    const int HandSlot = 4;

    static readonly Color some = ColorEx.FromHex("#FFFFFF"), none = ColorEx.FromHex("#F83E3E");

    /// <summary>Index of the slot for medicine: choosing it uses the medicine at once.</summary>
    internal const int MedicineSlot = 7;

    /// <summary>True if the slot can be chosen.</summary>
    public bool IsValid { get; private set; }

    public void SetData(int wheelId, int slotIndex)
    {
        var bag = StoreManager.Backpack.Data;
        var slot = ConfigLoader.QuickActionSlotMap.GetValueOrDefault(ConfigLoader.QuickActionPanelMap[wheelId].slots[slotIndex]);
        var cells = bag.WheelToItems[wheelId][slotIndex];
        var chosen = slotIndex == MedicineSlot ? 0 : bag.WheelSelectedIndex[wheelId][slotIndex];
        var item = (uint)chosen < (uint)cells.Count ? bag.GetItemByIndex(cells[chosen]) : null;
        IsValid = item != null || slotIndex == HandSlot;
        ShowRounds(item as ItemWeapon);
        View.itemTypeLabelPro.value = item == null ? slot?.slotDisplayName ?? "" : "";
        View.itemCountLabelPro.value = slotIndex == MedicineSlot && item != null ? $"× {item.Amount}" : "";
        ShowPicture(item == null ? null : MuiUtil.GetItemIcon(item.CfgId));
        RootElement!.SetClass("faint", !IsValid);
    }

    /// <summary>Shows the item in the hand; 0 for bare hands.</summary>
    public void ShowHeld(int itemId)
    {
        View.itemTypeLabelPro.value = "";
        ShowPicture(itemId == 0 ? "UI/Signs/hand.sign" : MuiUtil.GetItemIcon(itemId));
    }

    protected override Task OnCreate()
    {
        MuiUtil.DisableAllPickingEvent(RootElement!, false);
        return Task.CompletedTask;
    }

    /// <summary>
    /// Shows the loaded and the spare rounds. Takes the loaded ones from the gun that the player carries, which is more current than the
    /// bag.
    /// </summary>
    void ShowRounds(ItemWeapon? weapon)
    {
        var gun = weapon == null ? null : PlayerManager.Controller.Alive()?.GetComp<WeaponComp>()?.Weapons
            .FirstOrDefault(own => own?.CfgId == weapon.WeaponCfgId) as RemoteWeapon;
        View.weaponStatsGroup.IsShown = gun != null;
        if (gun == null)
            return;
        var magazine = gun.Gun.Magazine;
        View.weaponBulletsLabelPro.value = $"{(gun.IsInHand ? magazine.CurrentCount : gun.NetData!.GunProperty?.NowBulletNum)}";
        var spare = StoreManager.Backpack.Data.GetItemAmount(magazine.BulletId);
        View.currentBulletsLabelPro.value = magazine.IsEndless ? "∞" : $"{spare}";
        View.currentBulletsLabelPro.SetTextColor(magazine.IsEndless || spare > 0 ? some : none);
    }

    void ShowPicture(string? path)
    {
        View.itemImage.IsShown = path != null;
        if (path != null)
            MuiUtil.ShowPicture(View.itemImage, path).Forget();
    }
}
