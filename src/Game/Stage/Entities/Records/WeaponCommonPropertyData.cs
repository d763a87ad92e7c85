/*
 * Holds a weapon's maximum and current durability, read from the same attribute list as the
 * magazine. UpdateData ignores all keys but these two and raises a signal for each that differs
 * from its earlier value. WeaponData creates this record for firearms and melee weapons.
 */
using Veyra.Protocol;

namespace Veyra.Stage.Entities;

/// <summary>The durability of a weapon.</summary>
public sealed class WeaponCommonPropertyData : IData
{
    public int MaxDurability { get; private set; }

    public int NowDurability { get; private set; }

    public static WeaponCommonPropertyData? Clone(WeaponCommonPropertyData? source)
    {
        if (source == null)
            return null;
        var clone = Create<WeaponCommonPropertyData>();
        clone.MaxDurability = source.MaxDurability;
        clone.NowDurability = source.NowDurability;
        return clone;
    }

    /// <summary>
    /// Attributes that are missing in the list keep their values.
    /// </summary>
    public void UpdateData(PBList<AttributeProto> attributes)
    {
        var earlierMax = MaxDurability;
        var earlierNow = NowDurability;
        for (var i = 0; i < attributes.Count; i++)
        {
            var value = (int)attributes[i].CurrentValue;
            switch (attributes[i].Key)
            {
                case WeaponAttributes.Endurance when value != earlierMax:
                    MaxDurability = value;
                    Notify(DataSignalType.WeaponMaxDurabilityUpdate, earlierMax, value);
                    break;
                // If the durability drops from 80 to 75, the signal carries 80 and 75. A repeated
                // 80 matches no case and stays silent.
                case WeaponAttributes.EnduranceLeft when value != earlierNow:
                    NowDurability = value;
                    Notify(DataSignalType.WeaponNowDurabilityUpdate, earlierNow, value);
                    break;
            }
        }
    }

    protected override void OnDispose() => MaxDurability = NowDurability = 0;
}
