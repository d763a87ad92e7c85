/*
 * Measures four loads on the physics world: loose crates, wheeled cars, walking characters and box
 * sweeps. Each test opens its own Town, adds its actors and hands one step of work to Report,
 * which repeats it and prints the figures. The Town is disposed when the test returns, so its
 * scene is unloaded before the next test opens one. Crates and cars step the physics directly,
 * while the walkers go through a whole game loop with a clock that is moved by hand.
 */
using System.Diagnostics;
using System.Numerics;
using Engine.Drawing;
using Engine.Entities;
using Engine.Physics;

/// <summary>
/// Times the physics of a crowded city. It uses plain loops instead of benchmark classes, because each step depends on the one before it.
/// </summary>
static class PhysicsSteps
{
    /// <summary>
    /// Seconds of simulated time in a step, which makes 25 steps a second.
    /// </summary>
    const float Length = 0.04f;

    internal static void Run()
    {
        Bodies();
        Cars();
        Walkers();
        Sweeps();
    }

    /// <summary>Times crates that fall and are pushed around between houses.</summary>
    static void Bodies()
    {
        using var _ = new Town();
        var random = new Random(1);
        var crates = new List<RigidBody>();
        for (var i = 0; i < 300; i++)
        {
            var crate = Box(new Vector3(random.Next(-150, 150), 2 + i % 5, random.Next(-150, 150)), Vector3.One);
            crates.Add(crate.Add<RigidBody>());
        }
        // The second action gives each crate a new push every 50 steps, so that the crates do not
        // come to rest and make the later steps cheap. Report runs it before it reads the clock.
        Report("300 moving bodies among 10,000 boxes (< 5 ms)", () => PhysicsWorld.Step(Length), () =>
        {
            foreach (var crate in crates)
                crate.Velocity = new Vector3(random.Next(-5, 6), 2, random.Next(-5, 6));
        });
    }

    /// <summary>Times cars that drive in circles, each on four wheels.</summary>
    static void Cars()
    {
        using var _ = new Town();
        for (var i = 0; i < 40; i++)
        {
            var car = Box(new Vector3(i % 8 * 40 - 150, 0.85f, i / 8 * 40 - 80), new Vector3(1.8f, 1.1f, 4.4f));
            car.Add<Witness>();
            var body = car.Add<RigidBody>();
            (body.Mass, body.IsContinuous, body.CenterOfMass) = (1300, true, new Vector3(0, -0.38f, 0));
            for (var corner = 0; corner < 4; corner++)
            {
                // Corners 0 and 1 are the front wheels at z = 1.3, which steer by 12; corners 2
                // and 3 are at the back and drive with a torque of 300. The remainder by 2 picks
                // the side, x = -0.75 or 0.75.
                var place = new SceneObject("wheel", car.Transform);
                place.Transform.LocalPosition = new Vector3(corner % 2 * 1.5f - 0.75f, -0.41f, corner < 2 ? 1.3f : -1.3f);
                var wheel = place.Add<Wheel>();
                (wheel.Mass, wheel.MotorTorque, wheel.SteerAngle) = (87, corner < 2 ? 0 : 300, corner < 2 ? 12 : 0);
            }
        }
        Report("40 driven cars among 10,000 boxes (< 2 ms)", () => PhysicsWorld.Step(Length));
    }

    static void Walkers()
    {
        using var _ = new Town();
        var clock = new ManualClock();
        var loop = new GameLoop(clock);
        TavroManager.CreateInstance().Forget();
        loop.Step();
        for (var i = 0; i < 200; i++)
        {
            var motor = new SceneObject("walker")
                { Transform = { Position = new Vector3(i % 20 * 4 - 38, 0.02f, i / 20 * 4 - 18) } }.Add<CharacterMotor>();
            motor.CharacterController = new Stroll(i * 0.7f);
        }
        Report("200 walking characters (< 2 ms)", () =>
        {
            // As a double, 0.04f is about 0.0399999991, just short of 0.04. The extra millionth
            // lifts each advance above it.
            clock.Advance(Length + 1e-6);
            loop.Step();
        });
    }

    /// <summary>Times the sweeps with which each car looks 15 m ahead.</summary>
    static void Sweeps()
    {
        using var _ = new Town();
        using var world = new EntityWorld();
        // Jobs are divided by chunks, which are full at 128 entities.
        for (var i = 0; i < 200; i++)
        {
            var car = world.Create();
            world.Add(car, new LocalTransform(new Vector3(i % 20 * 18 - 170, 1, i / 20 * 36 - 170), Quaternion.Identity));
            // The 200 cars alone would fit into two chunks. Eight values of the shared Part sort
            // them into groups of 25, so that there are more pieces to divide among the threads.
            world.Add(car, new Part(i % 8));
        }
        var cars = world.Query().All<LocalTransform>();
        // The timed action only sweeps and does not step the world, so the one step after the town
        // is built happens here.
        PhysicsWorld.Step(Length);
        Report("200 box sweeps among 10,000 boxes (< 0.3 ms)", () => world.Parallel(cars, default(SweepJob)));
    }

    struct SweepJob : IJob
    {
        public readonly void Execute(in Rows rows)
        {
            var places = rows.Read<LocalTransform>();
            foreach (var i in rows)
                PhysicsWorld.SweepBox(places[i].Position, new Vector3(0.9f, 0.4f, 0.02f), Quaternion.Identity, Vector3.UnitZ, out _, 15);
        }
    }

    readonly record struct Part(int Number) : IShared;

    /// <summary>
    /// Runs the step 600 times and keeps the last 300; the first half is warm-up. The time and the
    /// allocated bytes are read around the step alone, so the work of the optional action counts in
    /// neither. The median is entry 150 of the 300 sorted times, and the bytes are an average
    /// rounded down.
    /// </summary>
    static void Report(string what, Action step, Action? sometimes = null)
    {
        var times = new List<double>();
        var allocated = 0L;
        for (var i = 0; i < 600; i++)
        {
            if (i % 50 == 0)
                sometimes?.Invoke();
            var bytes = GC.GetTotalAllocatedBytes();
            var start = Stopwatch.GetTimestamp();
            step();
            if (i < 300)
                continue;
            times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            allocated += GC.GetTotalAllocatedBytes() - bytes;
        }
        times.Sort();
        Console.WriteLine($"{what}: median {times[times.Count / 2]:0.00} ms, "
            + $"slowest {times[^1]:0.00} ms, {allocated / times.Count} bytes a step");
    }

    static SceneObject Box(Vector3 center, Vector3 size)
    {
        var box = new SceneObject("box");
        box.Transform.Position = center;
        box.Add<BoxCollider>().Size = size;
        return box;
    }

    /// <summary>Ground of many triangles, kerbs and houses.</summary>
    sealed class Town : IDisposable
    {
        /// <summary>
        /// A field initializer runs before the constructor's body, so the scene is open before the
        /// ground and the boxes are made.
        /// </summary>
        readonly Scene scene = Scene.Open("town");

        internal Town()
        {
            var builder = new MeshBuilder();
            for (var x = -200; x < 200; x += 10)
                for (var z = -200; z < 200; z += 10)
                    builder.AddQuad(new(x, 0, z), new(x, 0, z + 10), new(x + 10, 0, z + 10), new(x + 10, 0, z), Color32.Rgb(0));
            new SceneObject("ground").Add<MeshCollider>().Mesh = new Mesh(builder.ToMesh());
            // Lays 100 × 100 boxes, 4 m apart, from -198 to 198. Every third one is a house 4 m
            // high with its centre at 2, the others are kerbs 0.1 m high with their centre at
            // 0.05, so all of them stand on the ground at height 0.
            for (var i = 0; i < 10_000; i++)
                Box(new Vector3(i % 100 * 4 - 198, i % 3 == 0 ? 2 : 0.05f, i / 100 * 4 - 198), i % 3 == 0 ? new Vector3(1, 4, 1)
                    : new Vector3(2, 0.1f, 2));
        }

        public void Dispose() => scene.Unload();
    }

    /// <summary>
    /// Gives each car a receiver for contacts that adds no work of its own.
    /// </summary>
    sealed class Witness : Component, ICollisionReceiver
    {
        public void OnCollisionEnter(in Contact contact) { }
    }

    /// <summary>
    /// Walks in a circle: 1.5 m/s while turning by 0.3 radians a second gives a radius of 5 m and a
    /// round of about 21 s. The constructor's parameter is kept as state and changes with each
    /// update, so each walker needs its own instance.
    /// </summary>
    sealed class Stroll(float heading) : ICharacterController
    {
        public void UpdateRotation(ref Quaternion rotation, float deltaTime) { }

        public void UpdateVelocity(ref Vector3 velocity, float deltaTime)
        {
            heading += deltaTime * 0.3f;
            velocity = new Vector3(MathF.Sin(heading), 0, MathF.Cos(heading)) * 1.5f;
        }

        public void AfterCharacterUpdate(float deltaTime) { }
    }
}
