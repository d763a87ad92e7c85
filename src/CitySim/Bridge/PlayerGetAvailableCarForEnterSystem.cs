using CitySim.Damage;
using CitySim.Traffic;
using CitySim.Traffic.Wrecks;

namespace CitySim.Bridge;

/// Finds the nearest car that the player could get into. It has to stand or crawl and not to burn, and no vehicle of the game may be nearer.
[UpdateIn<FrameEndGroup>]
public sealed class PlayerGetAvailableCarForEnterSystem : GameSystem
{
    /// Half the length of a car, so many times, is how far away one can want it.
    const float Reach = 3.7f;

    /// Metres a second.
    const float HighestSpeed = 3;

    Query cars = null!;

    protected override void OnCreate()
    {
        Require<PlayerNpcComponent>();
        cars = Query().All<TrafficTag, CarConfigIdComponent, SpeedComponent, LocalTransform>().All<HealthComponent>();
    }

    protected override void OnUpdate()
    {
        var player = World.EntityOf<PlayerNpcComponent>();
        var place = World.Read<LocalTransform>(player).Position;
        var nearest = Nearest(place);
        var found = Entity.None;
        foreach (var rows in cars)
        {
            var transforms = rows.Read<LocalTransform>();
            var bounds = rows.Read<BoundsComponent>();
            var speeds = rows.Read<SpeedComponent>();
            var healths = rows.Read<HealthComponent>();
            foreach (var i in rows)
            {
                var distance = Vector3.Distance(transforms[i].Position, place);
                if (distance >= nearest || distance >= bounds[i].Extents.Z * Reach || speeds[i].Value > HighestSpeed
                    || CarHealthSystem.IsOnFire(healths[i]))
                    continue;
                nearest = distance;
                found = rows.Entities[i];
            }
        }
        World.Write<PlayerNpcComponent>(player).AvailableCar = found;
    }

    /// Metres to the next vehicle of the game.
    static float Nearest(Vector3 place)
    {
        var nearest = float.PositiveInfinity;
        foreach (var marker in CarMarker.Running)
            nearest = MathF.Min(nearest, Vector3.Distance(marker.Transform.Position, place));
        return nearest;
    }
}
