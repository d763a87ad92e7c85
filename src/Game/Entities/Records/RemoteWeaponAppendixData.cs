/*
 * Copies the cell and config ids into a new object from Create; the source must not be null.
 */
namespace Veyra.Gameplay.Modules.BigWorld;

public partial class RemoteWeaponAppendixData
{
    public static RemoteWeaponAppendixData Clone(RemoteWeaponAppendixData source)
    {
        var clone = Create<RemoteWeaponAppendixData>();
        (clone._cellId, clone._cfgId) = (source.CellId, source.CfgId);
        return clone;
    }
}
