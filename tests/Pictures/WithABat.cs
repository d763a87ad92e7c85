/*
 * Changes the fight of the base class in two points, the name of the swing and the arming, which
 * hands both fighters the same weapon.
 */
using PicturesTests.Walking;

namespace PicturesTests;

/// <summary>The same fight as in <see cref="Boxing"/>, but with a bat.</summary>
public class WithABat : Boxing
{
    protected override string Swing => "Weapon_Swing";

    protected override void Arm()
    {
        // The active weapon's index isn't set and so stays 0, the only entry. The other two need
        // -1, because 0 would be a place in their lists.
        var bat = new Veyra.Protocol.PlayerDataUpdate { EquipProto = new()
            { ActiveThrowItemCellIndex = -1, ActiveHandheldCellIndex = -1,
                WeaponList = { new() { Weapon = new() { WeaponId = 60001, WeaponType = 2 } } } } };
        foreach (var record in new[] { TestGround.Player.Data!, PedManager.Query(Twin.Entity)!.Data! })
            record.UpdateData(bat);
        TestGround.Hold("", 0.5);
    }
}
