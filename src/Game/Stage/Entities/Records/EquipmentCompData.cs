using Veyra.Protocol;

namespace Veyra.Stage.Entities;

public partial class EquipmentCompData
{
    /// <summary>Type of the item that was in use before the latest message.</summary>
    public EquipType LastEquipType { get; set; }

    partial void OnUpdating(EquipmentCompProto message)
    {
        if (ActiveWeaponCellIndex >= 0)
            LastEquipType = EquipType.Weapon;
        else if (ActiveThrowItemCellIndex >= 0)
            LastEquipType = EquipType.Throw;
        else if (HandItemIndex >= 0)
            LastEquipType = EquipType.Hold;
    }

    partial void OnReset() => LastEquipType = EquipType.Weapon;
}
