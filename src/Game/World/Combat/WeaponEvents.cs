namespace Veyra.World.Combat;

/// <summary>Events that a character's components send to each other about weapons, through <see cref="EventComp"/>.</summary>
public static class WeaponEvents
{
    static readonly Event<Weapon> onChangeWeapon = new("OnChangeWeapon");
    static readonly Event<DiffusionState> changeGunDiffusionState = new("ChangeGunDiffusionState");

    static readonly Event<Vector3, ClientProjectile> onHit = new("OnHit");

    extension(EntityEventId)
    {
        /// <summary>Sent to a character whom splinters have hit, with their direction.</summary>
        public static Event<Vector3, ClientProjectile> OnHit => onHit;

        public static Event<Weapon> OnChangeWeapon => onChangeWeapon;

        public static Event<DiffusionState> ChangeGunDiffusionState => changeGunDiffusionState;
    }
}
