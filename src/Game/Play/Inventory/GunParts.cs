using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Inventory;

/// <summary>Finds and removes the detachable parts of the gun in the player's hand.</summary>
static class GunParts
{
    /// <summary>The weapon in the hand; null for bare hands. Read from the belt, whose data on parts is the most current.</summary>
    internal static WeaponData? InHand => DataManager.Player?.EquipProto is { ActiveWeaponCellIndex: >= 0 and var place } belt
        ? belt.WeaponList.ElementAtOrDefault(place) : null;

    /// <summary>Returns the scope, silencer and the like of a weapon in the bag or in the hand.</summary>
    internal static IEnumerable<GunAppendix> Of(ItemWeapon weapon) =>
        ((IsInHand(weapon) ? InHand : weapon.WeaponData)?.AppendixDataDict ?? []).Values
            .Select(static part => ConfigLoader.GunAppendixMap.GetValueOrDefault(part?.CfgId ?? 0)).OfType<GunAppendix>()
            .Where(static part => part.appendixType != ConfigEnum.GunAppendixPartType.Body);

    /// <summary>Returns the address of the photo that shows a gun with these parts. Without parts it is the photo of the gun.</summary>
    internal static string PhotoOf(string gun, IEnumerable<GunAppendix> parts) => string.Join('-',
        [Path.ChangeExtension(gun, null), .. parts.Select(static part => part.itemId).Order()]) + Path.GetExtension(gun);

    /// <summary>Returns a part that can be taken off the weapon. Null if the weapon isn't in the hand or has only fixed parts.</summary>
    internal static GunAppendix? Removable(ItemWeapon weapon)
    {
        var gun = ConfigLoader.GunMap.GetValueOrDefault(weapon.WeaponCfgId);
        return !IsInHand(weapon) ? null
            : Of(weapon).FirstOrDefault(part => !GunRules.IsFixed(gun, ConfigLoader.AppendixTemplateMap, part.id));
    }

    static bool IsInHand(ItemWeapon weapon)
    {
        var bag = StoreManager.Backpack.Data;
        var slot = bag.WheelCurSlotId[WeaponWheel.Number];
        var chosen = bag.WheelSelectedIndex[WeaponWheel.Number][slot];
        return InHand != null && bag.WheelToItems[WeaponWheel.Number][slot].ElementAtOrDefault(chosen) == weapon.Index;
    }

    /// <summary>Asks the server to move the part from the gun to the bag.</summary>
    internal static void TakeOff(GunAppendix part) => NetCmd.RemoveWeaponAppendixFromCell(new RemoveWeaponAppendixFromCellReq
    {
        TargetEquip = DataManager.Player!.EquipProto!.ActiveWeaponCellIndex, AppendixCellId = (int)part.appendixType,
    });
}
