using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Inventory;

/// <summary>The parts that can be taken off the gun in the player's hand.</summary>
static class GunParts
{
    /// <summary>What hangs on the belt knows its parts best. Null for bare hands.</summary>
    internal static WeaponData? InHand => DataManager.Player?.EquipProto is { ActiveWeaponCellIndex: >= 0 and var place } belt ? belt.WeaponList.ElementAtOrDefault(place) : null;

    /// <summary>Returns null if the weapon isn't in the hand or has no such part. What a gun can't do without stays on it.</summary>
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

    /// <summary>Asks the server, which puts the part into the bag.</summary>
    internal static void TakeOff(GunAppendix part) => NetCmd.RemoveWeaponAppendixFromCell(new RemoveWeaponAppendixFromCellReq
    {
        TargetEquip = DataManager.Player!.EquipProto!.ActiveWeaponCellIndex, AppendixCellId = (int)part.appendixType,
    });
}
