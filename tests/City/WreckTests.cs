using System.Numerics;
using CitySim.Core;
using CitySim.Damage;
using CitySim.Traffic.Wrecks;
using Engine;
using Engine.Entities;
using Engine.Physics;

namespace CityTests;

/// Cars of the traffic that are hit.
public class WreckTests
{
    [Fact]
    public void A_car_smokes_then_burns_by_itself_and_its_wreck_goes_when_nobody_looks()
    {
        using var city = new DrivenCity(1024, 20);
        PhysicsWorld.RunIn(GameLoop.Current);
        city.Run(10);
        var world = city.World;
        var health = world.System<CarHealthSystem>();
        var wrecks = world.Query().All<CarWreck>();
        var blasts = 0;
        MetrovaEvent.Subscribe(CityEvents.CarExplodes, _ => blasts++);
        var car = city.Cars.First;
        foreach (var (damage, stage) in new[] { (50, 0), (40, 1), (40, 2) })
        {
            Hit(damage);
            Assert.Equal((car, stage), Assert.Single(health.Damaged.ToArray()));
        }
        city.Run(300);
        Assert.True(world.Exists(car) && blasts == 0, "smoke alone is no fire");
        Hit(40);
        city.Run(130);
        Assert.False(world.Exists(car));
        Assert.Equal((1, 1, 0), (blasts, wrecks.Count, health.Damaged.Length));
        Hit(10);
        city.Run(260);
        Assert.Equal((1, 0), (blasts, wrecks.Count));
        MetrovaEvent.Clear();

        void Hit(int damage)
        {
            CarHits.Hit(world, car, damage, Vector3.Zero, Vector3.UnitZ, FactionType.Player);
            city.Run(2);
        }
    }
}
