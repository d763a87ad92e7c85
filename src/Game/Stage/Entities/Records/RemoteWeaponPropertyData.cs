/*
 * Holds a firearm's bullet counts and bullet kind, read from the weapon's general attribute list.
 * UpdateData picks out the four keys that concern the magazine and ignores the rest, such as
 * durability. Only the two counts raise signals. WeaponData creates, updates, clones and disposes
 * of this record.
 */
using Veyra.Protocol;

namespace Veyra.Stage.Entities;

/// <summary>The magazine of a firearm.</summary>
public sealed class RemoteWeaponPropertyData : IData
{
    public int MaxBulletNum { get; private set; }

    public int NowBulletNum { get; private set; }

    public int BulletId { get; private set; }

    public int BulletType { get; private set; }

    public static RemoteWeaponPropertyData? Clone(RemoteWeaponPropertyData? source)
    {
        if (source == null)
            return null;
        var clone = Create<RemoteWeaponPropertyData>();
        clone.MaxBulletNum = source.MaxBulletNum;
        clone.NowBulletNum = source.NowBulletNum;
        clone.BulletId = source.BulletId;
        clone.BulletType = source.BulletType;
        return clone;
    }

    /// <summary>
    /// Applies the attributes that are in the list. Those that are missing keep their values, so a
    /// list with only the loaded bullets leaves the capacity alone.
    /// </summary>
    public void UpdateData(PBList<AttributeProto> attributes)
    {
        // Kept from before the loop, because the signals report the old value next to the new one.
        var earlierMax = MaxBulletNum;
        var earlierNow = NowBulletNum;
        for (var i = 0; i < attributes.Count; i++)
        {
            var value = (int)attributes[i].CurrentValue;
            switch (attributes[i].Key)
            {
                // An unchanged value matches no case and is skipped. If the capacity goes from 30
                // to 40, the signal carries 30 and 40.
                case WeaponAttributes.Capacity when value != earlierMax:
                    MaxBulletNum = value;
                    Notify(DataSignalType.WeaponGunMaxBulletNumUpdate, earlierMax, value);
                    break;
                case WeaponAttributes.Loaded when value != earlierNow:
                    NowBulletNum = value;
                    Notify(DataSignalType.WeaponGunBulletNumUpdate, earlierNow, value);
                    break;
                // Stored without a comparison, because no signal depends on it.
                case WeaponAttributes.Round:
                    BulletId = value;
                    break;
                case WeaponAttributes.RoundKind:
                    BulletType = value;
                    break;
            }
        }
    }

    protected override void OnDispose() => MaxBulletNum = NowBulletNum = BulletId = BulletType = 0;
}
