using Engine.Interface;
using Veyra.Config;
using Veyra.Protocol;
using Item = Veyra.Play.Inventory.Item;

namespace Veyra.Play.Controls;

/// <summary>The part of the panel with the button that shows the item chosen on the weapon wheel and opens the wheel.</summary>
public sealed partial class ControlPanel
{
    static readonly Color red = ColorEx.FromHex("#F83E3E"), white = ColorEx.FromHex("#FFFFFF");

    /// <summary>The item that the button shows, its count or loaded rounds, and its spare rounds.</summary>
    (int CfgId, int Count, int Spare) shownItem = (-1, 0, 0);
    bool usesWheel;

    /// <summary>Allows or forbids the player to change the item in the hand.</summary>
    public void UseWheel(bool val) => UseWheelDefaultControlWidget(val);

    public void UseWheelDefaultControlWidget(bool val)
    {
        usesWheel = val;
        RefreshHandheld();
    }

    static StoreBackpackData Bag => StoreManager.Backpack.Data;

    /// <summary>True if the player may open the wheel now. Zones without guns forbid it in the city, but not in matches.</summary>
    bool CanUseWheel => usesWheel && isShowed && !isNearDead
        && Player is { IsCanOpenHandheldWheel: true, GlobalDataComp.IsInInteract: false, FsmComp.CurrentState: not SwimmingState,
            Data.PersonStatus: not { IsDriving: true } }
        && (SceneManager.UniverseType == SceneTypeEnumProto.Dungeon || !GunFreeZone.IsInGunFreeZone);

    void OnEnterGunFreeZone()
    {
        RefreshHandheld();
        UIManager.Close(PanelEnum.HandheldWheel).Forget();
    }

    void OnHandheldWheelDown(PointerDownEvent e) => OpenWeaponWheel();

    void OpenWeaponWheel()
    {
        if (CanUseWheel)
            UIManager.TogglePanel(PanelEnum.HandheldWheel);
    }

    /// <summary>Updates the button. Cheap if nothing has changed.</summary>
    void RefreshHandheld()
    {
        if (View == null || !StoreManager.IsInstanced)
            return;
        var (item, slot) = FindChosen();
        // An item held in the hand has a panel of its own, which also shows the wheel's key.
        SetDisplay(CanUseWheel && Player?.HoldComp.Current == null, View.handheldWheelButton);

        var gun = slot?.attrDisplayType == ConfigEnum.AttrDisplayType.Double ? (item as ItemWeapon)?.WeaponData?.GunProperty : null;
        var count = gun == null ? item?.Amount ?? 0 : Player?.GunFightComp.HeldGun?.Gun.Magazine.CurrentCount ?? gun.NowBulletNum;
        var spare = gun == null ? -1 : Bag.ItemAmounts.GetValueOrDefault(gun.BulletId);
        var numbers = (item?.CfgId ?? 0, count, spare);
        if (numbers == shownItem)
            return;
        if (numbers.Item1 != shownItem.CfgId)
            ShowPicture(item);
        shownItem = numbers;
        SetDisplay(gun != null, View.weaponStatsGroup);
        SetDisplay(item != null && gun == null, View.itemCountLabelPro);
        View.itemCountLabelPro.value = slot?.attrDisplayType is ConfigEnum.AttrDisplayType.Single or ConfigEnum.AttrDisplayType.Inventory
            ? $"× {shownItem.Count}" : "";
        if (gun == null)
            return;
        var isEndless = ConfigLoader.ClientSetting?.infiniteAmmoWeaponFlag.Contains(item!.CfgId) == true
            || TraditionalMagazineComp.IsEndlessKind(gun.BulletType);
        View.weaponBulletsLabelPro.value = $"{shownItem.Count}";
        View.currentBulletsLabelPro.value = isEndless ? "∞" : $"{shownItem.Spare}";
        View.currentBulletsLabelPro.Style.Color = isEndless || shownItem.Count + shownItem.Spare > 0 ? white : red;
    }

    /// <summary>Returns the item chosen on the wheel, and how its slot is displayed. The item is null for bare hands.</summary>
    static (Item? Item, SlotDisplay? Slot) FindChosen()
    {
        if (!Bag.WheelCurSlotId.TryGetValue(WeaponWheel.Number, out var place)
            || (uint)place >= Bag.WheelToItems[WeaponWheel.Number].Length)
            return default;
        var cells = Bag.WheelToItems[WeaponWheel.Number][place];
        var chosen = Bag.WheelSelectedIndex[WeaponWheel.Number][place];
        var slot = ConfigLoader.QuickActionSlotMap.GetValueOrDefault(ConfigLoader.QuickActionPanelMap[WeaponWheel.Number].slots[place]);
        return ((uint)chosen < (uint)cells.Count ? Bag.GetItemByIndex(cells[chosen]) : null,
            ConfigLoader.SlotDisplayMap.GetValueOrDefault(slot?.slotDisplay ?? 0));
    }

    /// <summary>Shows the item's picture, or a small fist for bare hands.</summary>
    void ShowPicture(Item? item)
    {
        SetDisplay(item != null, View!.itemImage);
        SetDisplay(item == null, View.fistVector);
        View.handheldWheelButton.SetClass("bare", item == null);
        if (item != null)
            MuiUtil.ShowPicture(View.itemImage, MuiUtil.GetItemIcon(item.CfgId)).Forget();
    }
}
