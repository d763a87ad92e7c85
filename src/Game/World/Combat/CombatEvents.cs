namespace Veyra.World.Combat;

/// What happens in fights, as far as the screen tells of it.
public static class CombatEvents
{
    /// The local player's gun has fired.
    public static readonly Event FireBullet = new("FireBullet");

    /// His bullet has met somebody whom it may hurt.
    public static readonly Event<BodyPartType> HitOthers = new("HitOthers");

    /// He pulls the trigger of something that is broken.
    public static readonly Event WeaponBroken = new("WeaponBroken");

    /// <summary>The local player's gun is empty, and the bag has no more rounds of that kind.</summary>
    public static readonly Event BulletExhausted = new("BulletExhausted");

    /// <summary>The local player's gun is loaded again.</summary>
    public static readonly Event Reloaded = new("Reloaded");
    public static readonly Event EnterGunFight = new("ChangeStateEnterGunFightState");
    public static readonly Event ExitGunFight = new("ChangeStateExitGunFightState");
}
