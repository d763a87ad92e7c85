using System.Numerics;
using CitySim.Core;
using CitySim.Traffic;
using CitySim.Traffic.Wheels;
using Engine.Entities;

namespace CityTests;

public class WheelTests
{
    [Fact]
    public void Bodies_lean_out_of_bends_and_dip_when_they_brake_but_only_near_the_player()
    {
        using var city = new DrivenCity(1024, 400);
        var world = city.World;
        city.Run(50);
        world.Write<LocalTransform>(world.EntityOf<CullPointTag>()).Position = world.Read<LocalTransform>(city.Cars.First).Position;
        var (bends, leansOut, brakes, dips, most, near) = (0, 0, 0, 0, 0f, 0);
        var last = new Dictionary<Entity, float>();
        for (var frame = 0; frame < 3000; frame++)
        {
            city.Run();
            foreach (var rows in world.Query().All<WheelSuspension, SpeedComponent, TrafficMovementComponent>())
                foreach (var i in rows)
                {
                    near++;
                    var lean = rows.Read<WheelSuspension>()[i].Lean;
                    var speed = rows.Read<SpeedComponent>()[i].Value;
                    var aside = speed * rows.Read<TrafficMovementComponent>()[i].Turning;
                    most = MathF.Max(most, lean.Length());
                    if (MathF.Abs(aside) > 2)
                        (bends, leansOut) = (bends + 1, leansOut + (aside * lean.Z < 0 ? 1 : 0));
                    if (last.GetValueOrDefault(rows.Entities[i]) - speed > 2 * DrivenCity.Step)
                        (brakes, dips) = (brakes + 1, dips + (lean.X > 0 ? 1 : 0));
                    last[rows.Entities[i]] = speed;
                }
        }
        Assert.True(bends > 200 && leansOut > bends * 0.85f, $"{leansOut} of {bends} lean outwards");
        Assert.True(brakes > 200 && dips > brakes * 0.8f, $"{dips} of {brakes} dip");
        Assert.InRange(most, 0.03f, 0.15f);
        Assert.InRange(near / 3000f, 1, 40);
    }
}
