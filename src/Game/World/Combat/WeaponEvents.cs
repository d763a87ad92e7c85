namespace Veyra.World.Combat;

/// <summary>What entities tell themselves about their weapons, by their EventComp.</summary>
public static class WeaponEvents
{
    static readonly Event<Weapon> onChangeWeapon = new("OnChangeWeapon");
    static readonly Event<DiffusionState> changeGunDiffusionState = new("ChangeGunDiffusionState");

    extension(EntityEventId)
    {
        public static Event<Weapon> OnChangeWeapon => onChangeWeapon;

        public static Event<DiffusionState> ChangeGunDiffusionState => changeGunDiffusionState;
    }
}
