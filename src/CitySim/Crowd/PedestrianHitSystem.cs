using CitySim.Damage;
using CitySim.Police;
using CitySim.Traffic;

namespace CitySim.Crowd;

/// A vehicle that touches somebody hurts him. A slow one only pushes him aside.
[UpdateIn<FrameStartGroup>, After<PedestrianNodeSystem>]
public sealed class PedestrianHitSystem : GameSystem
{
    /// Metres a second at which a vehicle moves at all, and from which it hurts.
    const float Moving = 0.2f, LeastSpeed = 5;

    /// Metres before a car of the traffic. It knows of everybody in its way, so others needn't look.
    const float Touching = 0.5f;

    /// No health is worth as much.
    const int Damage = 9999;

    /// Two metres a second and more, or a slow vehicle would still catch him.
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
            // Officers know how their colleagues drive.
            var isColleague = vehicle.Faction == FactionType.City && rows.Has<ChaserOfficer>();
            foreach (var i in rows)
                if (!vehicle.Touches(transforms[i].Position, radius))
                    continue;
                else if (speed < LeastSpeed || isColleague)
                    rows.Write<LocalTransform>()[i].Position +=
                        vehicle.WayAside(transforms[i].Position) * (MathF.Max(speed, SideStep) * Time.Delta);
                else
                    damage.Add(new DamageHitData(rows.Entities[i], Damage, vehicle.Velocity / speed, transforms[i].Position,
                        Math.Clamp(speed / 20 * 1.3f + 0.7f, 0.7f, 2), (int)vehicle.Faction));
        }
    }

    /// Extents are half its size.
    readonly record struct Vehicle(LocalTransform Place, Vector3 Center, Vector3 Extents, Vector3 Velocity, FactionType Faction)
    {
        /// Who is on a bridge above it isn't touched.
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
