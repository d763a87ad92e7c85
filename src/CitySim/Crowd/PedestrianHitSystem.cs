using CitySim.Damage;
using CitySim.Police;
using CitySim.Traffic;

namespace CitySim.Crowd;

/// <summary>Hurts people who are touched by a vehicle. A slow vehicle only pushes them aside.</summary>
[UpdateIn<FrameStartGroup>, After<PedestrianNodeSystem>]
public sealed class PedestrianHitSystem : GameSystem
{
    /// <summary>Speed in metres per second from which a vehicle counts as moving.</summary>
    const float Moving = 0.2f;

    /// <summary>Speed in metres per second from which a vehicle hurts people.</summary>
    const float LeastSpeed = 5;

    /// <summary>
    /// Distance in metres in front of a car within which people are checked. The traffic already knows who is in a car's way.
    /// </summary>
    const float Touching = 0.5f;

    /// <summary>Damage of a hit, which is more than any pedestrian's health.</summary>
    const int Damage = 9999;

    /// <summary>
    /// Least speed in metres per second at which people are pushed aside, so that a slow vehicle doesn't catch up with them.
    /// </summary>
    const float SideStep = 2;

    EntityDamageEventConsumerSystem damage = null!;
    Query people = null!, cars = null!;

    protected override void OnCreate()
    {
        damage = World.System<EntityDamageEventConsumerSystem>();
        Require<Config<PedestrianSettingsConfig>>();
        Require(people = Query().All<NpcTypeComponent, HealthComponent, LocalTransform, AliveTag>());
        cars = Query().All<TrafficTag, TrafficNpcObstacleComponent, LocalTransform>();
    }

    protected override void OnUpdate()
    {
        foreach (var marker in CarMarker.Running)
            if (marker.SpeedOverGround is var velocity && velocity.LengthSquared() > Moving * Moving)
                Hit(new Vehicle(new LocalTransform(marker.Transform.Position, marker.Transform.Rotation), marker.Center, marker.Size / 2,
                    velocity, marker.Faction));
        foreach (var rows in cars)
        {
            var obstacles = rows.Read<TrafficNpcObstacleComponent>();
            var speeds = rows.Read<SpeedComponent>();
            foreach (var i in rows)
                if (obstacles[i].Gap < Touching && speeds[i].Value > Moving)
                {
                    var place = rows.Read<LocalTransform>()[i];
                    var bounds = rows.Read<BoundsComponent>()[i];
                    Hit(new Vehicle(place, bounds.Center, bounds.Extents,
                        Vector3.Transform(Vector3.UnitZ, place.Rotation) * speeds[i].Value,
                        FactionType.City));
                }
        }
    }

    void Hit(in Vehicle vehicle)
    {
        var radius = World.Config<PedestrianSettingsConfig>().ColliderRadius;
        var speed = vehicle.Velocity.Length();
        foreach (var rows in people)
        {
            var transforms = rows.Read<LocalTransform>();
            // Officers aren't hurt by vehicles of the city.
            var isColleague = vehicle.Faction == FactionType.City && rows.Has<ChaserOfficer>();
            foreach (var i in rows)
                if (!vehicle.Touches(transforms[i].Position, radius))
                    continue;
                else if (speed < LeastSpeed || isColleague)
                    rows.Write<LocalTransform>()[i].Position += Walls.Limit(
                        vehicle.WayAside(transforms[i].Position) * (MathF.Max(speed, SideStep) * Time.Delta), transforms[i].Position);
                else
                    damage.Add(new DamageHitData(rows.Entities[i], Damage, vehicle.Velocity / speed, transforms[i].Position,
                        Math.Clamp(speed / 20 * 1.3f + 0.7f, 0.7f, 2), (int)vehicle.Faction));
        }
    }

    /// <summary>A moving vehicle as a box. <c>Extents</c> are half its size.</summary>
    readonly record struct Vehicle(LocalTransform Place, Vector3 Center, Vector3 Extents, Vector3 Velocity, FactionType Faction)
    {
        /// <summary>Difference in height, in metres, above which a person is on another level, such as a bridge.</summary>
        const float Height = 2;

        internal bool Touches(Vector3 person, float radius)
        {
            var way = person - Place.Position;
            if (way.LengthSquared() > (Extents + Vector3.Abs(Center)).LengthSquared() + 1)
                return false;
            var local = Vector3.Abs(Vector3.Transform(way, Quaternion.Conjugate(Place.Rotation)) - Center);
            return local.X < Extents.X + radius && local.Z < Extents.Z + radius && local.Y < Height;
        }

        internal Vector3 WayAside(Vector3 person) =>
            Vector3.Normalize((person - Place.Position) with { Y = 0 } + new Vector3(0.001f, 0, 0));
    }
}
