using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Inventory;

/// <summary>Finds and removes the detachable parts of the gun in the player's hand.</summary>
static class GunParts
{
    /// <summary>The weapon in the hand; null for bare hands. Read from the belt, whose data on parts is the most current.</summary>
    internal static WeaponData? InHand => DataManager.Player?.EquipProto is { ActiveWeaponCellIndex: >= 0 and var place } belt
        ? belt.WeaponList.ElementAtOrDefault(place) : null;

    /// <summary>Returns a part that can be taken off the weapon. Null if the weapon isn't in the hand or has only fixed parts.</summary>
    internal static GunAppendix? Removable(ItemWeapon weapon)
    {
        var bag = StoreManager.Backpack.Data;
        var slot = bag.WheelCurSlotId[WeaponWheel.Number];
        var chosen = bag.WheelSelectedIndex[WeaponWheel.Number][slot];
        if (InHand is not { } held || bag.WheelToItems[WeaponWheel.Number][slot].ElementAtOrDefault(chosen) != weapon.Index)
            return null;
        var gun = ConfigLoader.GunMap.GetValueOrDefault(weapon.WeaponCfgId);
        return held.AppendixDataDict.Values.Select(static part => ConfigLoader.GunAppendixMap.GetValueOrDefault(part?.CfgId ?? 0))
            .FirstOrDefault(part => part != null && part.appendixType != ConfigEnum.GunAppendixPartType.Body
                && !GunRules.IsFixed(gun, ConfigLoader.AppendixTemplateMap, part.id));
    }

    /// <summary>Asks the server to move the part from the gun to the bag.</summary>
    internal static void TakeOff(GunAppendix part) => NetCmd.RemoveWeaponAppendixFromCell(new RemoveWeaponAppendixFromCellReq
    {
        TargetEquip = DataManager.Player!.EquipProto!.ActiveWeaponCellIndex, AppendixCellId = (int)part.appendixType,
    });
}
