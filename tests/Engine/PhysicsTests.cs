/*
 * Tests the physics world through its static queries and steps: rays, sweeps, push-out, sleeping
 * and falling bodies, moved colliders, and trigger and collision reports. xUnit makes a new
 * instance for each test, so the scene opens before the test and Dispose unloads it afterwards,
 * which keeps the objects of one test out of the next. Solid builds the objects, Near compares
 * places and Witness records what a body is told. Some tests call PhysicsWorld.Step directly;
 * those that depend on frames tie physics to a GameLoop with RunIn and advance a ManualClock.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Physics;
using Engine;

namespace EngineTests;

public sealed class PhysicsTests : IDisposable
{
    /// <summary>
    /// These are layer numbers, not masks; queries take a bit mask, so Seen is passed as 1 &lt;&lt;
    /// 5 = 32.
    /// </summary>
    const int Seen = 5, Hidden = 7;

    readonly Scene scene = Scene.Open("physics");

    public void Dispose() => scene.Unload();

    [Theory]
    [InlineData(0, 5, 0, 0, -1, 0, 4, 0, 1, 0)]
    [InlineData(0, 0.5f, -5, 0, 0, 2, 4, 0, 0, -1)]
    public void A_ray_reports_the_collider_distance_and_normal(float x, float y, float z,
        float dx, float dy, float dz, float distance, float nx, float ny,
        float nz)
    {
        // The box spans y from 0 to 1 and z from -1 to 1. From y = 5 downwards the top is 4 away;
        // from z = -5 forwards the front is also 4 away. The second direction has length 2, so the
        // distance must be in metres and not in multiples of the direction.
        var box = Solid<BoxCollider>("box", new Vector3(0, 0.5f, 0));
        box.Size = new Vector3(2, 1, 2);
        // The ray starts inside this trigger, so it would be the first hit if rays reported
        // triggers.
        var around = Solid<SphereCollider>("trigger around the eye", new Vector3(x, y, z));
        around.IsTrigger = true;

        Assert.True(PhysicsWorld.Ray(new Vector3(x, y, z), new Vector3(dx, dy, dz), out var hit));
        Assert.Same(box, hit.Collider);
        Assert.Equal(distance, hit.Distance, 3);
        Near(new Vector3(nx, ny, nz), hit.Normal);
        Near(new Vector3(x, y, z) + Vector3.Normalize(new(dx, dy, dz)) * distance, hit.Point);
        // With a limit 0.1 short of the surface the same ray must miss.
        Assert.False(PhysicsWorld.Ray(new Vector3(x, y, z), new Vector3(dx, dy, dz), out _, distance - 0.1f));
    }

    [Fact]
    public void A_buffer_gets_the_nearest_colliders_of_the_wanted_layers()
    {
        // The boxes stand at z = 3, 6, 9, 12 and 15. The second is on the hidden layer, so the
        // nearest three are 1, 3 and 4, and box 5 finds no room in the buffer. Names are sorted
        // before the comparison, so the order of the hits is left open.
        for (var i = 1; i <= 5; i++)
            Solid<BoxCollider>($"{i}", new Vector3(0, 0, i * 3), i == 2 ? Hidden : Seen);
        var hits = new Hit[3];
        foreach (var count in new[] { PhysicsWorld.Ray(default, Vector3.UnitZ, hits, layers: 1 << Seen),
            PhysicsWorld.SweepSphere(default, 0.2f, Vector3.UnitZ, hits, 100, 1 << Seen) })
        {
            Assert.Equal(3, count);
            Assert.Equal(["1", "3", "4"], hits.Select(hit => hit.Collider.Object.Name).Order());
        }
    }

    /// <summary>
    /// Each thread moves a plate of 2 × 1 m towards a wall. On its way the plate must miss colliders that are 1.1 m to the side, on other
    /// layers, or excluded by the filter.
    /// </summary>
    [Fact]
    public void Many_threads_can_sweep_boxes_at_once()
    {
        const int lanes = 400;
        var walls = new Collider[lanes];
        for (var i = 0; i < lanes; i++)
        {
            var x = i * 4;
            Solid<BoxCollider>("hidden", new Vector3(x, 0, 3), Hidden);
            // The near side of this box is at x + 1.1 and the edge of the plate at x + 1, so they
            // pass with a gap of 0.1.
            Solid<BoxCollider>("beside", new Vector3(x + 1.6f, 0, 5), Seen);
            Solid<BoxCollider>("unwanted", new Vector3(x, 0, 4), Seen);
            // This wall reaches to x - 0.9, so it overlaps the plate by just 0.1 at the edge; a
            // sweep of the centre alone would miss it. The depth varies with the lane, so a result
            // mixed up between threads is likely to show as a wrong distance.
            walls[i] = Solid<BoxCollider>("near", new Vector3(x - 1.4f, 0, 6 + i % 7), Seen);
            Solid<BoxCollider>("far", new Vector3(x, 0, 15), Seen);
        }
        var wrong = 0;
        // Each lane is swept 20 times. The wall's front is at 5.5 + lane % 7 and the plate's front
        // starts at 0.1, which leaves a distance of 5.4 + lane % 7. Failures are counted with
        // Interlocked because the sweeps run on several threads.
        Parallel.For(0, lanes * 20, i =>
        {
            var lane = i % lanes;
            if (!PhysicsWorld.SweepBox(new Vector3(lane * 4, 0, 0), new Vector3(1, 0.5f, 0.1f),
                Quaternion.Identity, Vector3.UnitZ, out var hit,
                    20, 1 << Seen, wanted: static collider => collider.Object.Name != "unwanted")
                        || hit.Collider != walls[lane] || MathF.Abs(hit.Distance - 5.4f - lane % 7) > 0.01f)
                Interlocked.Increment(ref wrong);
        });
        Assert.Equal(0, wrong);
    }

    [Fact]
    public void A_sweep_that_starts_inside_a_collider_has_distance_0()
    {
        Solid<BoxCollider>("wall", default);
        Assert.True(PhysicsWorld.SweepSphere(new Vector3(0.3f, 0, 0), 0.2f, Vector3.UnitX, out var hit, 10));
        Assert.Equal(0, hit.Distance);
        // The wall ends at x = 0.5 and the sphere reaches back to 0.6 - 0.2 = 0.4, so the shortest
        // way out is 0.1 along x.
        Assert.True(PhysicsWorld.PushOut(Capsule.Sphere(0.2f), new Vector3(0.6f, 0, 0), out var push));
        Near(new Vector3(0.1f, 0, 0), push);
    }

    [Fact]
    public void A_turned_scaled_and_moved_collider_is_hit_at_its_place()
    {
        var parent = new SceneObject("parent");
        // The parent's turn takes the capsule's z axis to x, and its scale doubles the height to
        // 6, the radius to 1 and the centre's height to 2.
        parent.Transform.SetPose(new Vector3(10, 0, 0), Angles.ToRotation(new Vector3(0, 90, 0)));
        parent.Transform.LocalScale = new Vector3(2);
        var capsule = new SceneObject("capsule", parent.Transform).Add<CapsuleCollider>();
        capsule.Radius = 0.5f;
        capsule.Height = 3;
        capsule.Direction = 2;
        capsule.Center = new Vector3(0, 1, 0);
        // The capsule lies along z in its object, so along x in the world: from 7 to 13, two metres thick.
        var box = capsule.Bounds;
        Near(new Vector3(7, 1, -1), box.Min, 0.05f);
        Near(new Vector3(13, 3, 1), box.Max, 0.05f);
        parent.Transform.Position = default;
        // No step runs after the parent has moved, so the collider is refreshed by hand before the
        // query. Its top is then at 2 + 1 = 3, which is 6 below the ray's start.
        capsule.Refresh();
        Assert.True(PhysicsWorld.Ray(new Vector3(0, 9, 0), -Vector3.UnitY, out var hit));
        Assert.Equal(6, hit.Distance, 2);
        // The removal must take effect at once, as no step or refresh comes before the next ray.
        capsule.Object.DestroyNow();
        Assert.False(PhysicsWorld.Ray(new Vector3(0, 9, 0), -Vector3.UnitY, out _));
    }

    [Fact]
    public void A_push_also_moves_a_body_that_is_about_to_fall_asleep()
    {
        Solid<BoxCollider>("ground", new Vector3(0, -0.5f, 0)).Size = new Vector3(400, 1, 400);
        var crates = Enumerable.Range(0, 100)
            .Select(i => Solid<BoxCollider>("crate", new Vector3(i * 2 - 100, 0.5f, 0)).Object.Add<RigidBody>()).ToArray();
        var asleep = 0;
        // Crate i is pushed after i + 1 steps, so the pushes cover a hundred successive moments,
        // including those around falling asleep. Each crate is checked three steps after its push
        // and must then be more than 0.1 above its resting height of 0.5.
        for (var i = 0; i < crates.Length; i++)
        {
            PhysicsWorld.Step(0.02f);
            asleep += crates[i].IsAsleep ? 1 : 0;
            crates[i].AddImpulse(new Vector3(0, 5, 0));
            Assert.True(i < 3 || crates[i - 3].Position.Y > 0.6f, $"The push after {i - 2} steps has no effect.");
        }
        // Some crates must be asleep when pushed and some awake; otherwise the loop would not have
        // crossed the moment that this test is about.
        Assert.InRange(asleep, 1, 99);
    }

    [Fact]
    public void Bodies_fall_come_to_rest_and_are_interpolated_between_steps()
    {
        var clock = new ManualClock();
        var loop = new GameLoop(clock);
        PhysicsWorld.RunIn(loop);
        Solid<BoxCollider>("ground", new Vector3(0, -0.5f, 0)).Size = new Vector3(50, 1, 50);
        var crate = Solid<BoxCollider>("crate", new Vector3(0, 5, 0)).Object.Add<RigidBody>();
        var landing = crate.Object.Add<Witness>();
        clock.Advance(0.5);
        loop.Step();
        clock.Advance(0.06);
        loop.Step();
        var first = crate.Transform.Position.Y;
        // This frame is too short for a physics step, so any movement comes from interpolation
        // between simulated positions.
        clock.Advance(0.01);
        loop.Step();
        Assert.True(crate.Transform.Position.Y < first, "The crate must also move in a frame without a physics step.");
        for (var i = 0; i < 200; i++)
        {
            clock.Advance(0.02);
            loop.Step();
        }
        Near(new Vector3(0, 0.5f, 0), crate.Transform.Position, 0.03f);
        // The crate's underside falls 4.5 m, which at a gravity of about 9.8 gives some 9.4 m/s,
        // written as 9. Single also demands that lying on the ground is not reported as further
        // hits.
        Assert.Equal("hit ground at 9", Assert.Single(landing.Seen));

        // A position set on the transform must carry over to the body. The new place is still on
        // the ground, which reaches to x = 25.
        crate.Transform.Position = new Vector3(20, 0.5f, 0);
        clock.Advance(0.04);
        loop.Step();
        Near(new Vector3(20, 0.5f, 0), crate.Position, 0.03f);
        // A position that is not a number must be ignored, and the body keeps its last valid one.
        crate.Transform.Position = new Vector3(float.NaN, 0, 0);
        clock.Advance(0.04);
        loop.Step();
        Near(new Vector3(20, 0.5f, 0), crate.Position, 0.03f);
    }

    /// <summary>
    /// Colliders change while the objects are shown behind their simulated positions, or have been moved by code. Both the body's own
    /// collider and one on a child must stay in their places.
    /// </summary>
    [Theory]
    [InlineData("flying")]
    [InlineData("led")]
    [InlineData("moved")]
    public void A_collider_that_changes_keeps_its_place_on_the_body(string kind)
    {
        var clock = new ManualClock();
        var loop = new GameLoop(clock);
        PhysicsWorld.RunIn(loop);
        var own = Solid<BoxCollider>("body", new Vector3(3, 5, 0));
        var body = own.Object.Add<RigidBody>();
        var part = Solid<SphereCollider>("part", new Vector3(3, 5, 1.5f));
        part.Transform.SetParent(body.Transform);
        part.Refresh();
        // The centre of mass is moved away from the object's origin, so a mix-up of the two would
        // shift the colliders and fail the test.
        body.CenterOfMass = new Vector3(0, -0.3f, 0.2f);
        body.IsKinematic = kind != "flying";
        (body.Velocity, body.AngularVelocity) = (new Vector3(20, 5, 0), new Vector3(1, 4, 0));
        for (var i = 1; i < 20; i++)
        {
            if (kind == "led")
                body.MoveTo(new Vector3(i, 5, 0), Quaternion.CreateFromAxisAngle(Vector3.UnitY, i * 0.2f));
            else if (kind == "moved")
                body.Transform.SetPose(new Vector3(i, 5, 0), Quaternion.CreateFromAxisAngle(Vector3.UnitY, i * 0.2f));
            // Switching between trigger and solid in every frame changes both colliders while the
            // body is under way.
            own.IsTrigger = part.IsTrigger = i % 2 == 0;
            clock.Advance(0.055);
            loop.Step();
        }
        Near(body.Position, own.Bounds.Center);
        // The child's offset must turn with the body: after a quarter turn about y, (0, 0, 1.5)
        // becomes (1.5, 0, 0).
        Near(body.Position + Vector3.Transform(new Vector3(0, 0, 1.5f), body.Rotation), part.Bounds.Center);
    }

    [Fact]
    public void A_trigger_reports_entry_stay_and_every_kind_of_exit()
    {
        var trigger = Solid<SphereCollider>("zone", default);
        trigger.IsTrigger = true;
        trigger.Radius = 1;
        var walker = Solid<SphereCollider>("walker", new Vector3(5, 0, 0)).Object;
        walker.Add<RigidBody>().IsKinematic = true;
        var witness = walker.Add<Witness>();

        // The walker starts outside, so this step reports nothing. The next ones give enter, stay,
        // exit and enter again.
        Step(5);
        Step(1);
        Step(1);
        Step(5);
        Step(1);
        trigger.IsEnabled = false;
        Step(1);
        trigger.IsEnabled = true;
        Step(1);
        // No step follows, so the last exit must be reported by the destruction itself.
        trigger.Object.DestroyNow();
        Assert.Equal(["enter zone", "stay zone", "exit zone", "enter zone", "exit zone", "enter zone", "exit zone"], witness.Seen);

        void Step(float x)
        {
            walker.Transform.Position = new Vector3(x, 0, 0);
            PhysicsWorld.Step(0.04f);
        }
    }

    /// <summary>The city removes the ground below resting objects, and shows it again elsewhere and in another size.</summary>
    [Fact]
    public void A_resting_body_falls_when_its_ground_is_removed()
    {
        var ground = Solid<BoxCollider>("ground", new Vector3(0, -0.5f, 0));
        ground.Size = new Vector3(10, 1, 10);
        var crate = Solid<BoxCollider>("crate", new Vector3(0, 0.6f, 0)).Object.Add<RigidBody>();
        Run(200);
        Assert.Equal(0.5f, crate.Position.Y, 0.02f);
        // The crate has had 4 s to come to rest. It gets no push here, so the loss of its ground
        // alone must set it falling.
        ground.IsEnabled = false;
        Run(20);
        Assert.InRange(crate.Position.Y, -5, 0.3f);
        // The ground's top is now at -20 + 2 = -18, so the crate rests with its centre at -17.5.
        ground.Transform.Position = new Vector3(0, -20, 0);
        ground.Size = new Vector3(20, 4, 20);
        ground.IsEnabled = true;
        Run(200);
        Assert.Equal(-17.5f, crate.Position.Y, 0.05f);

        static void Run(int steps)
        {
            for (var i = 0; i < steps; i++)
                PhysicsWorld.Step(0.02f);
        }
    }

    [Fact]
    public void Triangle_meshes_are_solid_from_outside()
    {
        var ground = new SceneObject("ground").Add<MeshCollider>();
        ground.Mesh = new Mesh(MeshBuilder.Box(new Vector3(10, 1, 10), Color32.Rgb(0)));
        // One ray hits the seam between two triangles, and one hits beside it.
        Assert.True(PhysicsWorld.Ray(new Vector3(1, 5, 1), -Vector3.UnitY, out var hit));
        Near(new Vector3(1, 0.5f, 1), hit.Point);
        Near(Vector3.UnitY, hit.Normal);
        Assert.True(PhysicsWorld.Ray(new Vector3(1, 5, 2), -Vector3.UnitY, out hit));
        Near(new Vector3(1, 0.5f, 2), hit.Point);
        // The ray starts inside the box and ends 0.1 before the bottom face, so it meets no
        // triangle.
        Assert.False(PhysicsWorld.Ray(new Vector3(1, 0, 2), -Vector3.UnitY, out _, 0.4f));
        // The mesh's top is at 0.5 and the ball's radius is 0.5, so its centre comes to rest at 1.
        var ball = Solid<SphereCollider>("ball", new Vector3(1, 3, 1)).Object.Add<RigidBody>();
        for (var i = 0; i < 100; i++)
            PhysicsWorld.Step(0.04f);
        Assert.Equal(1, ball.Position.Y, 0.03f);
    }

    /// <summary>
    /// Layer and place are set before the collider is added, so it starts out where the test wants
    /// it. The expected distances rely on default sizes of 1 m for boxes and a radius of 0.5 m for
    /// spheres.
    /// </summary>
    static T Solid<T>(string name, Vector3 place, int layer = Seen) where T : Collider, new()
    {
        var thing = new SceneObject(name) { Layer = layer };
        thing.Transform.Position = place;
        return thing.Add<T>();
    }

    /// <summary>
    /// A place that is not a number fails too, because a comparison with NaN is false.
    /// </summary>
    static void Near(Vector3 expected, Vector3 actual, float within = 0.002f) =>
        Assert.True(Vector3.Distance(expected, actual) <= within, $"expected {expected}, was {actual}");

    /// <summary>
    /// Writes each report as text in the order of arrival, so a test can compare a whole sequence,
    /// including repeats, in one assertion.
    /// </summary>
    sealed class Witness : Component, ITriggerReceiver, ICollisionReceiver
    {
        public List<string> Seen { get; } = [];

        void ITriggerReceiver.OnTriggerEnter(Collider other) => Seen.Add($"enter {other.Object.Name}");
        void ITriggerReceiver.OnTriggerStay(Collider other) => Seen.Add($"stay {other.Object.Name}");
        void ITriggerReceiver.OnTriggerExit(Collider other) => Seen.Add($"exit {other.Object.Name}");
        public void OnCollisionEnter(in Contact contact) => Seen.Add($"hit {contact.Other.Object.Name} at {contact.Velocity.Y:0}");
    }
}
