namespace Veyra.World.Combat;

/// <summary>Events that a character's components send to each other about weapons, through <see cref="EventComp"/>.</summary>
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
