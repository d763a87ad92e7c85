/*
 * Plays an explosion, frightens the simulated crowd and hurts it on each client that runs this. If
 * the owner is a PlayerController, Create then passes networked characters, vehicles, damageable
 * objects and the thrower to Tell, which checks range and cover and collects a damage report for
 * each one hit.
 */
using CitySim.Damage;
using CitySim.Weapons;
using Engine.Physics;

namespace Veyra.World.Combat;

/// <summary>
/// Creates an explosion. It hurts everyone in range who isn't behind a wall. Only the thrower's client reports the hits to the server.
/// </summary>
public static class Blast
{
    /// <summary>Height in metres of the chest above the feet.</summary>
    const float Chest = 1.1f;

    static readonly int walls = Layers.Mask("Default", "Grounds", "Bridges", "SmallBuildings", "Bricks");

    public static void Create(Vector3 place, Controller? owner)
    {
        // Lifts the centre off the ground, so that the rays to the targets don't start in it.
        place.Y += 0.2f;
        ExplosionComp.CreateExplosion(place, BlastRules.Radius);
        AudioManager.Play3DAudioAtPos("Weapon_Boom", place);
        var streets = DefaultWorldUtils.DefaultWorld;
        streets?.System<CitySim.Crowd.Fear.AreaTriggerSystem>().CreateScaryTrigger(place, BlastRules.Frightens);
        var isOwn = owner is PlayerController;
        // Pursuit counts only deaths dealt by the Player faction towards the wanted level, so
        // other owners' blasts pass None.
        streets?.System<BulletHitSystem>().HitAround(place, BlastRules.Radius, BlastRules.Damage,
            isOwn ? FactionType.Player : FactionType.None);
        if (!isOwn)
            return;
        foreach (var ped in PedManager.PedList.Values)
            Tell(ped, owner!, place);
        foreach (var npc in MonsterManager.MonsterMap.Values)
            Tell(npc, owner!, place);
        foreach (var vehicle in VehicleManager.VehiclesList.Values)
            Tell(vehicle, owner!, place);
        foreach (var thing in NetObjectManager.Objects.Values)
            if (thing.Alive()?.HasComp<NetObjectDamageComp>() == true)
                Tell(thing, owner!, place);
        Tell(owner, owner!, place);
    }

    static void Tell(NetEntity? target, Controller owner, Vector3 place)
    {
        if (target.Alive() is not { } body)
            return;
        var chest = body.Transform.Position + Vector3.UnitY * Chest;
        // With the centre 0.2 m up, a target 3 m away on level ground has its chest 0.9 m higher:
        // the distance is about 3.13 m, reported as 3.
        var distance = Vector3.Distance(place, chest);
        if (distance > BlastRules.Radius || PhysicsWorld.Ray(place, chest - place, out _, distance, walls, TriggerRule.Ignore))
            return;
        if (body is Controller flinching)
            FlinchComp.Show(flinching, Vector3.Normalize(chest - place), BodyPartType.Trunk);
        // The two zeros stand where Bullet passes the weapon's id and slot.
        PlayerManager.CollectLocalHitDamageInfo(new DamageInfo(owner.NetId, AttackerType.Player, 0, 0, place, chest, HitKinds.Blast,
            body.NetId, (int)BodyPartType.Trunk, (int)distance));
    }
}
