/*
 * Tests projectiles from launch to impact: collisions, the kinds of movement, the prediction of a
 * landing point and the explosion. The flight tests add a ProjectileComp to an entity, give it a
 * movement strategy and call UpdateComps by hand, so time passes only in chosen steps. The other
 * tests build a small scene of colliders and query it directly. The small classes at the end
 * supply the entities and the strategy these tests need.
 */
using System.Numerics;
using Engine.Physics;

namespace GameTests;

public class ProjectileTests
{
    /// <summary>
    /// The position in this array becomes the layer's number where a test defines them all. Grounds
    /// must stay at 6 and Npc at 10, because the explosion test uses these numbers directly.
    /// </summary>
    static readonly string[] layers = ["Default", "Car", "NpcCar", "RemoteCar", "Bridges", "SmallBuildings", "Grounds", "Sundries",
        "Bricks", "Player", "Npc", "Ped", "SpawnLayer"];

    [Fact]
    public void A_projectile_ignores_itself_and_stops_at_a_wall()
    {
        Layers.Define(0, "Default");
        Layers.Define(6, "Grounds");
        var thing = new SceneObject("thing") { Layer = 6 };
        // The thing's own collider lies in its path and on the wall's layer, so only ignoring
        // itself lets it pass.
        thing.Add<SphereCollider>().Center = new Vector3(0, 0, 2);
        var wall = new SceneObject("wall") { Layer = 6 };
        wall.Transform.Position = new Vector3(0, 0, 5);
        wall.Add<BoxCollider>();
        var entity = thing.Add<Thing>();
        var flight = entity.AddComp<ProjectileComp>()!;
        var straight = new Straight();
        flight.AddMovement(straight);
        for (var i = 0; i < 10; i++)
            entity.Comps!.UpdateComps(0.1f);
        // Ten steps of 1 m would lead to 10, but the wall's near face is at 4.5. One hit shows
        // that the updates after the collision did not report it again.
        Assert.Equal((4.5f, 1), (thing.Transform.Position.Z, straight.Hits));
        entity.Comps!.UpdateComps(0.1f);
        // The component is gone after the flight has completed.
        Assert.False(entity.HasComp<ProjectileComp>());
    }

    /// <summary>Each kind of flight ends at the right place after the right time.</summary>
    [Theory]
    [InlineData("straight", 0, 0, 5, 0.5f)]
    [InlineData("bounce", 0, 0, -1, 0.6f)]
    [InlineData("eased", 0, 1.5f, 0, 1.5f)]
    [InlineData("homing", 4, 2, -6, 3)]
    [InlineData("bezier", 4, 2, -6, 3)]
    [InlineData("bezier", 0, 0, -8, 3)]
    [InlineData("spiral round a curve", 4, 2, -6, 3)]
    [InlineData("aimed", 4, 2, 8, 1)]
    [InlineData("turned", 20, 0, 0, 1)]
    [InlineData("dropping", 0, -1.53f, 10, 1)]
    public void Each_kind_of_flight_reaches_its_goal(string way, float x, float y, float z, float seconds)
    {
        Layers.Define(0, "Default");
        Layers.Define(6, "Grounds");
        if (way == "bounce")
        {
            var wall = new SceneObject("wall") { Layer = 6 };
            wall.Transform.Position = new Vector3(0, 0, 3);
            wall.Add<BoxCollider>();
        }
        var entity = new SceneObject("thing").Add<Thing>();
        var end = new Vector3(x, y, z);
        var isTold = false;
        IProjectileMovementStrategy movement = way switch
        {
            "straight" => new LinearMovementInDistance(Vector3.UnitZ, 10, 5.05f),
            "bounce" => new BounceLinearMovementInTime(Vector3.UnitZ, 10, 2),
            "eased" => new SlowDownToTarget(new Vector3(0, 2, 0), 3),
            "homing" =>
                new TraceMovement(new TrackingTraceConfig { lifeTime = 9, moveSpeed = 10, maxAngleSpeed = 200 }, Vector3.UnitZ, () => end),
            "bezier" => new TraceMovement(new BezierTrackingTraceConfig { lifeTime = 9, moveSpeed = 10 }, Vector3.UnitZ, () => end),
            "aimed" => new TraceMovement(new ParabolicTraceConfig { lifeTime = 2, emissionSpeed = 10 }, Vector3.UnitZ, () => end),
            "turned" => new TraceMovement(new ParabolicTraceConfig
                { lifeTime = 2, emissionSpeed = 20, disableCompensation = false, rightCompensationAngle = 90 }, Vector3.UnitZ, () => end),
            "dropping" => new TraceMovement(new ParabolicTraceConfig
            {
                lifeTime = 2, emissionSpeed = 10, disableCompensation = false, useDirectTrajectory = false, gravity = 10,
                agravicTime = 0.5f,
            }, Vector3.UnitZ, () => end),
            _ => new TraceMovement(new BezierSpiralTrackingTraceConfig { lifeTime = 9, moveSpeed = 10 }, Vector3.UnitZ, () => end),
        };
        movement.AddCompletedCallback(() => isTold = true);
        var flight = entity.AddComp<ProjectileComp>()!;
        flight.AddMovement(movement);
        // Half a step is taken off the limit so that rounding in the sum cannot add a step: 0.5 s
        // gives 50 steps.
        for (var time = 0f; time < seconds - 0.005f; time += 0.01f)
            entity.Comps!.UpdateComps(0.01f);
        Assert.True(Vector3.Distance(end, entity.Transform.Position) < 0.3f, $"{entity.Transform.Position}");
        // Three more seconds let the flight finish. The homing and curved flights have then had
        // about 6 s, less than their lifeTime of 9.
        for (var time = 0f; time < 3; time += 0.1f)
            entity.Comps!.UpdateComps(0.1f);
        Assert.True(isTold);
        // Only the eased movement leaves the component in place after it has completed.
        Assert.Equal(way == "eased", entity.HasComp<ProjectileComp>());
    }

    /// <summary>The place where a thrown thing lands: on a roof, through it on the ground, or nowhere within the time.</summary>
    [Theory]
    [InlineData("", 3, 8.9f, 6)]
    [InlineData("Bricks", 3, 14.1f, 0)]
    [InlineData("", 0.5f, 5, 8.7f)]
    public void An_impact_is_predicted(string permeable, float seconds, float z, float y)
    {
        foreach (var (number, name) in layers.Index())
            Layers.Define(number, name);
        foreach (var (layer, top) in new[] { ("Grounds", 0), ("Bricks", 6) })
        {
            var floor = new SceneObject(layer) { Layer = Layers.Find(layer) };
            // The slab is 1 m thick, so its centre lies half a metre below the wanted top.
            floor.Transform.Position = new Vector3(0, top - 0.5f, 0);
            floor.Add<BoxCollider>().Size = new Vector3(99, 1, 99);
        }
        var trace = new ParabolicTraceConfig
            { emissionSpeed = 10, gravity = 10, permeableLayer = [.. permeable == "" ? (string[])[] : [permeable]] };
        var way = new List<Vector3>();
        var place = trace.PredictImpactPoint(new Vector3(0, 10, 0), Vector3.UnitZ, seconds, out var met, way);
        Assert.True(Vector3.Distance(new Vector3(0, y, z), place) < 0.3f, $"{place}");
        Assert.Equal(seconds > 1, met != null);
        Assert.InRange(way.Count, seconds > 1 ? 40 : 25, 75);
    }

    /// <summary>One person stands near, one farther away, one behind a wall, one in a cellar, and one out of reach.</summary>
    [Fact]
    public void Each_explosion_hits_everybody_in_sight_once()
    {
        foreach (var (number, name) in layers.Index())
            Layers.Define(number, name);
        var wall = new SceneObject("wall") { Layer = 6 };
        wall.Transform.Position = new Vector3(1, 1, 0);
        wall.Add<BoxCollider>().Size = new Vector3(0.1f, 3, 2);
        var hits = new List<string>();
        foreach (var (name, place) in new[]
            {
                ("near", new Vector3(0, 1, 1.5f)), ("far", new(0, 1, -2.5f)), ("hidden", new(1.4f, 1, 0)), ("below", new(-1, -3, 0)),
                ("away", new(-5, 1, 0)),
            })
        {
            var body = new SceneObject(name) { Layer = 10 };
            // The left side is evaluated from left to right, so Get finds the collider that Add
            // has just created.
            body.Transform.Position = place;
            (body.Add<CapsuleCollider>().Height, body.Get<CapsuleCollider>()!.Radius) = (1.8f, 0.35f);
            body.Add<Somebody>().AddComp<EventComp>()!.Subscribe(EntityEventId.OnHit,
                (way, _) => hits.Add($"{name} {Vector3.Dot(way, place) > 0}"));
        }
        var shell = new SceneObject("shell").Add<Shell>();
        // The second burst must hit the same two again, so what one explosion has hit must not
        // carry over to the next.
        for (var bursts = 1; bursts <= 2; bursts++)
        {
            shell.Burst(new Vector3(0, 0.1f, 0));
            Assert.Equal(["far True", "near True"], hits.Order());
            hits.Clear();
        }
        // The hidden body stands closer, 1.4 m to the side against 1.5 m, yet "near" is returned.
        // A body behind the wall is passed over.
        Assert.Equal("near", VeyraPhysicsUtil.GetClosestNPC(new Vector3(0, 0.1f, 0), 3)?.Object.Name);
        Assert.Null(VeyraPhysicsUtil.GetClosestNPC(new Vector3(0, 0.1f, 0), 1));
    }

    sealed class Shell : ClientProjectile
    {
        /// <summary>
        /// Explosion is called through this method because the test cannot reach it from outside
        /// the class.
        /// </summary>
        internal void Burst(Vector3 place) => Explosion(place);
    }

    sealed class Somebody : Controller
    {
        public override EntityType EntityType => EntityType.Npc;

        /// <summary>
        /// The tests call AddComp directly after Add, so the collection has to exist as soon as the
        /// component wakes.
        /// </summary>
        protected override void Awake() => comps = CompCollection.Create();
    }

    sealed class Thing : BaseEntity
    {
        public override EntitySyncType EntitySyncType => EntitySyncType.LocalEntity;

        public override ulong GetId() => 1;

        protected override void Awake() => comps = CompCollection.Create();
    }

    sealed class Straight : IProjectileMovementStrategy
    {
        public int Hits { get; private set; }

        public void AddCompletedCallback(Action onCompleted) { }

        public void UpdateMovement(ProjectileComp projectileComp, float deltaTime) =>
            projectileComp.AddIdealPosition(new Vector3(0, 0, 10 * deltaTime));

        public void OnCollision(ProjectileComp projectileComp, Ray ray, Hit hit)
        {
            Hits++;
            // Ends the flight; the test then expects the component to be removed.
            projectileComp.IsCompleted = true;
        }

        public void Dispose() { }
    }
}
