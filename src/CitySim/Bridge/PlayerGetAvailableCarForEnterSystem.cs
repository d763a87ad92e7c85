using CitySim.Damage;
using CitySim.Traffic;
using CitySim.Traffic.Wrecks;

namespace CitySim.Bridge;

/// <summary>
/// Finds the nearest car that the player could enter. It must be slow and not burning, and no vehicle of the game may be nearer.
/// </summary>
[UpdateIn<FrameEndGroup>]
public sealed class PlayerGetAvailableCarForEnterSystem : GameSystem
{
    /// <summary>Greatest distance from the player to the middle of the car, in half lengths of the car.</summary>
    const float Reach = 3.7f;

    /// <summary>Greatest speed of the car in metres per second.</summary>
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

    /// <summary>Returns the distance in metres to the nearest vehicle of the game.</summary>
    static float Nearest(Vector3 place)
    {
        var nearest = float.PositiveInfinity;
        foreach (var marker in CarMarker.Running)
            nearest = MathF.Min(nearest, Vector3.Distance(marker.Transform.Position, place));
        return nearest;
    }
}
