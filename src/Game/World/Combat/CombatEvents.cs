namespace Veyra.World.Combat;

/// <summary>Events of fights for the user interface.</summary>
public static class CombatEvents
{
    /// <summary>Sent when the local player's gun has fired.</summary>
    public static readonly Event FireBullet = new("FireBullet");

    /// <summary>Sent when the local player's bullet has hit a target that can be hurt.</summary>
    public static readonly Event<BodyPartType> HitOthers = new("HitOthers");

    /// <summary>Sent when the local player tries to use a broken weapon.</summary>
    public static readonly Event WeaponBroken = new("WeaponBroken");

    /// <summary>Sent when the local player's gun is empty and the bag has no more rounds of that type.</summary>
    public static readonly Event BulletExhausted = new("BulletExhausted");

    /// <summary>Sent when the local player's gun has been reloaded.</summary>
    public static readonly Event Reloaded = new("Reloaded");
    public static readonly Event EnterGunFight = new("ChangeStateEnterGunFightState");
    public static readonly Event ExitGunFight = new("ChangeStateExitGunFightState");
}
