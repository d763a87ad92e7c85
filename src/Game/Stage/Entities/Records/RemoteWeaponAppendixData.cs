/*
 * Copies a weapon's appendix into a new record, so that WeaponData.Clone shares no appendix with
 * its source.
 */
namespace Veyra.Stage.Entities;

public partial class RemoteWeaponAppendixData
{
    public static RemoteWeaponAppendixData Clone(RemoteWeaponAppendixData source)
    {
        var clone = Create<RemoteWeaponAppendixData>();
        clone.CellId = source.CellId;
        clone.CfgId = source.CfgId;
        return clone;
    }
}
