/*
 * Collects a shot for every living armed character whose input holds a direction of aim, then
 * fires them all in a second pass through the same method that other code can call directly. The
 * rate of fire is left to the weapon, which may refuse a shot.
 */
using CitySim.Crowd.Fear;
using CitySim.Damage;
using CitySim.Weapons;

namespace CitySim.Npcs;

/// <summary>Lets controlled characters who aim fire as often as their weapons allow.</summary>
[UpdateIn<FrameEndGroup>, After<NpcControllerSystem>, Before<BulletMovementSystem>]
public sealed class NpcShootingSystem : GameSystem
{
    readonly List<(Weapon Weapon, Vector3 Muzzle, Vector3 Direction)> shots = [];
    Query shooters = null!;

    /// <summary>Fires a weapon roughly in this direction. An empty weapon is reloaded first.</summary>
    public void Shoot(Weapon weapon, Vector3 muzzle, Vector3 direction)
    {
        // The reload is announced at the muzzle, and the same call still goes on to try a shot.
        if (weapon.CurrentAmmo == 0)
        {
            weapon.Reload();
            MetrovaEvent.SendEvent(CityEvents.NpcReloads, muzzle);
        }
        // Random deviation around the vertical axis only, from minus to plus the spread in
        // radians: a random value of 0.75 gives half the spread.
        var astray = weapon.Data.Spread * (World.Random.NextSingle() * 2 - 1);
        if (!weapon.TryToShoot(muzzle, Vector3.Transform(direction, Quaternion.CreateFromAxisAngle(Vector3.UnitY, astray))))
            return;
        // Reached only if the weapon has fired, so refused attempts alert nobody.
        World.System<AreaTriggerSystem>().HearShot(muzzle);
        MetrovaEvent.SendEvent(CityEvents.NpcShoots, muzzle, direction);
    }

    protected override void OnCreate() => Require(shooters = Query().All<WeaponComponent, InputComponent, LocalTransform, AliveTag>());

    protected override void OnUpdate()
    {
        foreach (var rows in shooters)
            foreach (var i in rows)
                if (rows.Read<InputComponent>()[i].ShootDirection is var direction
                    && direction != default && rows.Read<LocalTransform>()[i] is var place)
                    shots.Add((rows.Read<WeaponComponent>()[i].Weapon,
                        place.Position + Vector3.Transform(NpcInputSystem.Hand, place.Rotation), direction));
        // Firing waits until the query loop has ended, because a shot reaches into other systems.
        foreach (var (weapon, muzzle, direction) in shots)
            Shoot(weapon, muzzle, direction);
        shots.Clear();
    }
}
