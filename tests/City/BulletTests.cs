/*
 * Fires bullets in a simulated city and measures what they do, then times the shots of a revolver.
 * The first test works through its local function Fire, which spawns bullets, runs the city until
 * they are gone and returns the health that the target lost. The second asks the weapon for a shot
 * in each frame and judges the pauses between the shots it grants.
 */
using System.Numerics;
using CitySim.Bridge;
using CitySim.Core;
using CitySim.Crowd;
using CitySim.Damage;
using CitySim.Traffic;
using CitySim.Weapons;
using Weapon = CitySim.Weapons.Weapon;
using Engine;
using Engine.Entities;
using Engine.Physics;

namespace CityTests;

public class BulletTests
{
    /// <summary>
    /// The test framework makes a new instance for each test, so the layer is defined before either
    /// of them builds its city.
    /// </summary>
    public BulletTests() => Layers.Define(0, "Default");

    [Fact]
    public void Bullets_hit_other_factions_and_stop_at_walls()
    {
        using var city = new DrivenCity(1024, 0);
        PhysicsWorld.RunIn(GameLoop.Current);
        var world = city.World;
        city.Run();
        var target = world.Create();
        world.Add(target, new LocalTransform(new Vector3(0, 0, 20), Quaternion.Identity));
        world.Add(target, new NpcTypeComponent(NpcType.Npc));
        world.Add(target, new HealthComponent(10_000));
        world.Add<AliveTag>(target);
        var car = city.Put(0, 5);
        // The shots at x = 100 and x = 98 below count on the car standing here; the second must
        // pass beside it.
        city.Move(car, new Vector3(100, 0, 20), 0);
        world.Remove<TrafficTag>(car);
        var factory = new BulletEntityFactory(world);
        var bullets = world.Query().All<BulletComponent>();
        Assert.Equal(0, Fire(FactionType.City, new Vector3(0, 1, 0), Vector3.UnitZ));
        Assert.Equal(10, Fire(FactionType.Player, new Vector3(0, 1, 0), Vector3.UnitZ));
        Assert.Equal(10, Fire(FactionType.All, new Vector3(0.3f, 1, 0), Vector3.UnitZ));
        Assert.Equal(0, Fire(FactionType.Player, new Vector3(0.4f, 1, 0), Vector3.UnitZ));
        Assert.Equal(0, Fire(FactionType.Player, new Vector3(0, 2, 0), Vector3.UnitZ));
        Assert.Equal(0, Fire(FactionType.Player, new Vector3(0, 1, 0), -Vector3.UnitZ));
        Assert.Equal(10, Fire(FactionType.Player, new Vector3(100, 1, 0), Vector3.UnitZ, car));
        Assert.Equal(0, Fire(FactionType.Player, new Vector3(98, 1, 0), Vector3.UnitZ, car));
        var landed = new List<Vector3>();
        MetrovaEvent.Subscribe(CityEvents.BulletLands, (_, place) => landed.Add(place));
        // All 300 bullets are spawned before the next frame runs. Each must take its 10 points,
        // 3000 in all, and none may fly on and land elsewhere.
        Assert.Equal(3000, Fire(FactionType.Player, new Vector3(0, 1, 0), Vector3.UnitZ, count: 300));
        Assert.Empty(landed);
        world.Write<HealthComponent>(target).Value = 10_000;
        // The wall is 0.2 m thick around z = 10, so its near face is at 9.9, where the bullet must
        // land. It reaches from y = -3 to 3 and thus covers the shot at height 1.
        new SceneObject("wall") { Transform = { Position = new Vector3(0, 0, 10) } }.Add<BoxCollider>().Size = new Vector3(4, 6, 0.2f);
        Assert.Equal(0, Fire(FactionType.Player, new Vector3(0, 1, 0), Vector3.UnitZ));
        Assert.Equal(9.9f, Assert.Single(landed).Z, 0.01f);

        // Returns the health lost by the target, or by the given entity. No bullet may be left
        // after 30 frames, so one call can't disturb the next.
        int Fire(FactionType faction, Vector3 from, Vector3 direction, Entity hit = default, int count = 1)
        {
            hit = hit.IsNone ? target : hit;
            var before = world.Read<HealthComponent>(hit).Value;
            for (var i = 0; i < count; i++)
                factory.SpawnBullet(faction, direction, from);
            city.Run(30);
            Assert.Equal(0, bullets.Count);
            return before - world.Read<HealthComponent>(hit).Value;
        }
    }

    [Fact]
    public void A_gun_fires_as_fast_as_it_can_and_needs_a_new_magazine()
    {
        using var city = new DrivenCity(1024, 0);
        var weapon = new Weapon(WeaponType.Revolver, new BulletEntityFactory(city.World), FactionType.City);
        var shots = new List<float>();
        for (var frame = 0; frame < 400; frame++)
        {
            city.Run();
            // IsReloading keeps the reload from being started again in each frame that it lasts.
            if (weapon.CurrentAmmo == 0 && !weapon.IsReloading)
                weapon.Reload();
            if (weapon.TryToShoot(Vector3.Zero, Vector3.UnitZ))
                shots.Add(frame * DrivenCity.Step);
        }
        // Five quick pauses lie between the first six shots. The sixth pause, pauses[5], includes
        // the reload and must take 3 to 3.1 s.
        var pauses = shots.Zip(shots.Skip(1), (a, b) => b - a).ToList();
        Assert.InRange(shots.Count, 9, 12);
        Assert.All(pauses.Take(5), pause => Assert.InRange(pause, 1.29f, 1.4f));
        Assert.InRange(pauses[5], 3, 3.1f);
    }
}
