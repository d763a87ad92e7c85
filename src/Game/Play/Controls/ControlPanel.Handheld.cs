using Engine.Interface;
using Veyra.Config;
using Veyra.Protocol;
using Item = Veyra.Play.Inventory.Item;

namespace Veyra.Play.Controls;

/// The button that shows what he has chosen from the first wheel, and leads to the wheel.
public sealed partial class ControlPanel
{
    static readonly Color red = ColorEx.FromHex("#F83E3E"), white = ColorEx.FromHex("#FFFFFF");

    /// What the button shows now: the kind of item and its two numbers.
    (int CfgId, int Count, int Spare) shownItem = (-1, 0, 0);
    bool usesWheel;

    /// Whether he may choose what he holds.
    public void UseWheel(bool val) => UseWheelDefaultControlWidget(val);

    public void UseWheelDefaultControlWidget(bool val)
    {
        usesWheel = val;
        RefreshHandheld();
    }

    static StoreBackpackData Bag => StoreManager.Backpack.Data;

    /// In a dungeon he is armed everywhere.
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

    /// Costs next to nothing while nothing has changed.
    void RefreshHandheld()
    {
        if (View == null || !StoreManager.IsInstanced)
            return;
        var (item, slot) = FindChosen();
        // What he holds in his hand has a plate of its own, and the wheel's key on it.
        SetDisplay(CanUseWheel && Player?.HoldComp.Current == null, View.handheldWheelButton);

        var gun = slot?.attrDisplayType == ConfigEnum.AttrDisplayType.Double ? (item as ItemWeapon)?.WeaponData?.GunProperty : null;
        var numbers = (item?.CfgId ?? 0, gun == null ? item?.Amount ?? 0 : Player?.GunFightComp.HeldGun?.Gun.Magazine.CurrentCount ?? gun.NowBulletNum, gun == null ? -1
            : Bag.ItemAmounts.GetValueOrDefault(gun.BulletId));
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

    /// With how its slot shows things. Null for bare hands.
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

    /// Bare hands take little room.
    void ShowPicture(Item? item)
    {
        SetDisplay(item != null, View!.itemImage);
        SetDisplay(item == null, View.fistVector);
        View.handheldWheelButton.SetClass("bare", item == null);
        if (item != null)
            MuiUtil.ShowPicture(View.itemImage, MuiUtil.GetItemIcon(item.CfgId)).Forget();
    }
}
