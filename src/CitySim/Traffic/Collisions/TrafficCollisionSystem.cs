using CitySim.Core;
using CitySim.Traffic.Wheels;
using CitySim.Traffic.Wrecks;
using CitySim.Transit;
using Engine.Physics;

namespace CitySim.Traffic.Collisions;

/// <summary>
/// Lets cars that were hit slide aside as far as there is room. After a frontal crash, the driver stops for a moment, then returns to the
/// lane.
/// </summary>
[UpdateIn<TrafficFixedUpdateGroup>, After<TrafficSimpleMovementSystem>]
public sealed class TrafficCollisionSystem : GameSystem
{
    /// <summary>Share of the speed that the hit car takes over: both cars have about the same mass and hardly spring back.</summary>
    const float Share = 0.6f;

    /// <summary>Greatest rotation in radians per second.</summary>
    const float FastestSpin = 2.5f;

    /// <summary>Deceleration of the rotation in radians per second squared.</summary>
    const float SpinFriction = 4;

    /// <summary>Vertical part of the contact normal, from 0 to 1, above which the car only stands on the object.</summary>
    const float Steep = 0.7f;

    /// <summary>Backward part of the normal, from 0 to 1, above which the front was hit.</summary>
    const float Frontal = 0.7f;

    /// <summary>Seconds for which a car slides at most.</summary>
    const double Slides = 1;

    /// <summary>Height in metres above the ground of the box that searches for walls.</summary>
    const float Height = 0.8f;

    static readonly Predicate<Collider> isWall = static collider => collider.Body == null;

    readonly List<(Entity Car, Contact Contact)> contacts = [];
    Query hit = null!;
    TrafficCollisionConfig config = null!;

    /// <summary>
    /// Place, speed in metres per second and game time of the last audible crash. Crashes with players' vehicles are left out, because
    /// those play their own sound.
    /// </summary>
    internal (Vector3 Place, float Speed, double Time) LastCrash { get; private set; }

    protected override void OnCreate()
    {
        Require<Config<TrafficCollisionConfig>>();
        hit = Query().All<TrafficTag, CarCollisionComponent>();
    }

    protected override void OnUpdate()
    {
        config = World.Config<TrafficCollisionConfig>();
        CarContacts.TakeAll(contacts);
        foreach (var (car, contact) in contacts)
            if (World.Has<CarCollisionComponent>(car))
            {
                if (World.Has<TrainComponent>(car))
                    SweepAside(car, contact.Other);
                Hit(car, contact);
                CarHits.Crash(World, car, contact);
            }
        contacts.Clear();
        foreach (var rows in hit)
        {
            var collisions = rows.Write<CarCollisionComponent>();
            var transforms = rows.Write<LocalTransform>();
            foreach (var i in rows)
            {
                // Vehicles on rails don't slide.
                if (!rows.IsOn<VehicleOutput>(i) && !rows.Has<TrainComponent>())
                    Slide(ref collisions[i], ref transforms[i], rows.Read<BoundsComponent>()[i].Extents);
                if (Time.Now >= collisions[i].StandsUntil)
                    rows.Write<TrafficStateComponent>()[i].TrafficIdleState &= ~TrafficIdleState.Collided;
                if (Time.Now >= Math.Max(collisions[i].Until, collisions[i].StandsUntil))
                    rows.Switch<CarCollisionComponent>(i, false);
            }
        }
    }

    /// <summary>Throws light objects off the rails, which the tram would otherwise push from stop to stop.</summary>
    void SweepAside(Entity tram, Collider thing)
    {
        const float aside = 3.5f, heaviest = 300;
        if (thing.Alive()?.Body.Alive() is not { IsKinematic: false, Mass: < heaviest } body)
            return;
        var place = World.Read<LocalTransform>(tram);
        var right = Vector3.Transform(Vector3.UnitX, place.Rotation);
        body.Velocity = right * MathF.CopySign(aside, Vector3.Dot(body.WorldCenterOfMass - place.Position, right)) + Vector3.UnitY;
    }

    void Hit(Entity car, in Contact contact)
    {
        // Contacts with the ground don't count.
        if (MathF.Abs(contact.Normal.Y) > Steep)
            return;
        var away = Vector3.Normalize(contact.Normal with { Y = 0 });
        var speed = Vector3.Dot(contact.Velocity, away);
        if (speed < config.LeastSpeed)
            return;
        if (contact.Other.Alive()?.Body.Alive()?.Get<CarMarker>() == null)
            LastCrash = (contact.Point, speed, Time.Now);
        var isNew = !World.IsOn<CarCollisionComponent>(car);
        ref var collision = ref World.Write<CarCollisionComponent>(car);
        if (isNew)
            (collision.Push, collision.Spin) = (default, 0);
        World.Switch<CarCollisionComponent>(car, true);
        var isFrontal = Vector3.Dot(away, Vector3.Transform(Vector3.UnitZ, World.Read<LocalTransform>(car).Rotation)) < -Frontal;
        collision.Until = Time.Now + Slides;
        if (collision.Blow.IsNew(contact.Other) && isFrontal && speed > config.CrashSpeed)
        {
            collision.StandsUntil = Time.Now + config.IdleDuration;
            World.Write<TrafficStateComponent>(car).TrafficIdleState |= TrafficIdleState.Collided;
        }
        if (!World.IsOn<VehicleOutput>(car))
            Push(car, ref collision, away, speed, contact.Point);
    }

    /// <summary>Adds a push to a car without physical wheels, which would otherwise stand like a wall.</summary>
    void Push(Entity car, ref CarCollisionComponent collision, Vector3 away, float speed, Vector3 point)
    {
        var extents = World.Read<BoundsComponent>(car).Extents;
        var arm = point - World.Read<LocalTransform>(car).Position;
        // Long vehicles, such as lorries, are pushed less.
        var push = speed * Share * MathF.Min(1, 2.2f / extents.Z);
        collision.Push += away * push;
        var inertia = (extents.X * extents.X + extents.Z * extents.Z) / 3;
        collision.Spin = Math.Clamp(collision.Spin + push * (arm.Z * away.X - arm.X * away.Z) / inertia, -FastestSpin, FastestSpin);
        // The car's own speed is already part of the push, so the car itself stops driving.
        World.Write<SpeedComponent>(car).Value = 0;
    }

    void Slide(ref CarCollisionComponent collision, ref LocalTransform car, Vector3 extents)
    {
        var speed = collision.Push.Length();
        if (speed > 0.05f)
        {
            var step = speed * Time.Delta;
            if (PhysicsWorld.SweepBox(car.Position + new Vector3(0, Height, 0), new Vector3(extents.X, 0.3f, extents.Z), car.Rotation,
                collision.Push, out _, step, triggers: TriggerRule.Ignore, wanted: isWall))
                collision.Push = default;
            car.Position += collision.Push * Time.Delta;
            collision.Push *= MathF.Max(0, 1 - config.Friction * Time.Delta / speed);
        }
        car.Rotation = Quaternion.Normalize(Quaternion.CreateFromAxisAngle(Vector3.UnitY, collision.Spin * Time.Delta) * car.Rotation);
        collision.Spin -= Math.Clamp(collision.Spin, -SpinFriction * Time.Delta, SpinFriction * Time.Delta);
    }
}
