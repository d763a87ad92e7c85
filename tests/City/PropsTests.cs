/*
 * Runs a physics car into a lamp, a bench and a bin, and checks when they break, where they land
 * and when they stand again. The constructor ties a manual clock, the game loop, the physics and
 * the simulation together, and its event handlers write to one list, which the tests compare in
 * order. A test places the car, mostly with Drive, and Run then moves the clock and the loop on
 * step by step. Scene objects and event handlers live outside the entity world, so Dispose removes
 * them separately.
 */
using System.Numerics;
using CitySim.Core;
using CitySim.Props;
using CitySim.Traffic;
using Engine;
using Engine.Drawing;
using Engine.Entities;
using Engine.Physics;

namespace CityTests;

/// <summary>Things in the streets that a car can knock over.</summary>
public sealed class PropsTests : IDisposable
{
    const float Step = 0.04f;

    /// <summary>
    /// Each place takes four numbers, so there is a lamp at x = 0 and one at x = 30. Numbers count
    /// down from First: the lamps report as -7 and -8.
    /// </summary>
    static readonly PropKind lamp = new()
    {
        Mass = 80, Radius = 0.1f, Solids = [new(new(0, 2.65f, 0), new(0.14f, 5.3f, 0.14f), 0)],
        First = -7, Places = [0, 0, 0, 0, 30, 0, 0, 0],
    };

    /// <summary>
    /// The bench reaches from x = 0.65 to 2.55. A car that drives along x = 0 is 0.9 m wide on each
    /// side, so it hits only the last 0.25 m.
    /// </summary>
    static readonly PropKind bench = new()
    {
        Mass = 60, Radius = 0.25f, Reach = 0.7f, Solids = [new(new(0, 0.24f, 0), new(1.9f, 0.48f, 0.5f), 0)],
        First = -20, Places = [1.6f, 0, 40, 0],
    };

    static readonly PropKind bin = new()
    {
        Mass = 25, Radius = 0.25f, Solids = [new(new(0, 0.4f, 0), new(0.5f, 0.8f, 0.5f), 0)], First = -30, Places = [0.4f, 0, 60, 0],
    };

    readonly ManualClock clock = new();
    readonly GameLoop loop;
    readonly EntityWorld world = new(typeof(PropMap).Assembly);
    readonly SimulationLoop simulation;
    readonly FramePacket packet = new();
    readonly Camera camera = new SceneObject("camera") { Tag = "MainCamera" }.Add<Camera>();
    readonly BoxCollider ground = new SceneObject("ground").Add<BoxCollider>();
    readonly RigidBody car = new SceneObject("car", active: false).Add<RigidBody>();
    readonly List<string> heard = [];

    public PropsTests()
    {
        loop = new GameLoop(clock);
        PhysicsWorld.RunIn(loop);
        loop.Render += () => Graphics.Collect(packet);
        simulation = new SimulationLoop(world);
        world.Add(world.Create(), new PropMap([lamp, bench, bin]));
        (ground.Size, ground.Center) = (new(200, 1, 200), new(0, -0.5f, 0));
        // The front of the car is 2.2 m ahead of its position, which matters for all starting
        // places below. Its underside is 0.1 m above the ground.
        var box = car.Object.Add<BoxCollider>();
        (box.Size, box.Center) = (new(1.8f, 1.2f, 4.4f), new(0, 0.7f, 0));
        car.Mass = 1300;
        car.Object.Add<CarMarker>();
        MetrovaEvent.Subscribe(CityEvents.PropBreaks, prop => heard.Add($"{prop.Number} breaks"));
        MetrovaEvent.Subscribe(CityEvents.PropStands, prop => heard.Add($"{prop.Number} stands"));
    }

    public void Dispose()
    {
        simulation.Dispose();
        world.Dispose();
        foreach (var thing in new[] { camera.Object, ground.Object, car.Object })
            thing.DestroyNow();
        MetrovaEvent.Clear();
    }

    [Fact]
    public void A_lamp_that_a_car_knocked_over_stands_again_when_out_of_view()
    {
        // The query is kept and read again later. It finds a prop only while that prop is broken,
        // so its count is 0 once the lamp stands.
        var broken = world.Query().All<PropsComponent>();
        LookAtStreet(true);
        // The front starts 0.13 m before the lamp's solid and creeps at 0.56 m/s, so this is a
        // touch that must not break it.
        Drive(2, -2.4f, seconds: 2);
        Assert.Empty(heard);

        Drive(30, -6, seconds: 3);
        Assert.Equal(["-7 breaks"], heard);
        var piece = world.Read<PropsComponent>(broken.First).Body.Transform;
        Assert.True(piece.Up.Y < 0.3f, $"The lamp still stands: its upward axis is {piece.Up}.");

        // The rotation of the fallen lamp. On another client, which sees the car a little aside and slower, it must be the same.
        var lies = piece.Rotation;

        // The car is far away for 20 s, but the camera still looks at the street, and that alone
        // must keep the lamp down.
        Drive(0, -20, seconds: 20);
        Assert.Single(heard);
        // The player's car parks on the lamp's place, so the lamp can't stand up again.
        Drive(0, 0, seconds: 1);
        LookAtStreet(false);
        Assert.Single(heard);
        // A car of the traffic blocks the place as well.
        var other = world.Create();
        // This car has no physics body; the tag, the place and the bounds must do. With half sizes
        // of 0.95 and 2.2 m it starts at x = 0.05, so it overlaps just the edge of the lamp, which
        // ends at 0.07.
        world.Add<TrafficTag>(other);
        world.Add(other, new LocalTransform(new Vector3(1, 0, 2), Quaternion.Identity));
        world.Add(other, new BoundsComponent(default, new Vector3(0.95f, 0.7f, 2.2f)));
        Drive(0, -20, seconds: 1);
        Assert.Single(heard);
        world.Destroy(other);
        Run(1);
        Assert.Equal(["-7 breaks", "-7 stands"], heard);
        Assert.Equal(0, broken.Count);

        car.Transform.SetPose(new Vector3(-0.6f, 0, -6), Quaternion.CreateFromAxisAngle(Vector3.UnitY, 0.1f));
        car.Velocity = car.Transform.Forward * 6;
        Run(3);
        Assert.Equal(3, heard.Count);
        piece = world.Read<PropsComponent>(broken.First).Body.Transform;
        // A quaternion and its negative are the same rotation, hence the absolute value. The limit
        // of 0.9999 allows about 1.6 degrees between the two.
        Assert.True(MathF.Abs(Quaternion.Dot(lies, piece.Rotation)) > 0.9999f, $"The lamp's rotations are {lies} and {piece.Rotation}.");
        // Some 3 s after the break, a short look there and away again must not bring a fourth
        // event.
        LookAtStreet(true);
        LookAtStreet(false);
        Assert.Equal(3, heard.Count);
    }

    [Fact]
    public void A_bench_breaks_when_its_end_is_hit_and_no_car_stays_on_top_of_it()
    {
        Drive(30, 34, seconds: 3);
        Assert.Equal(["-20 breaks"], heard);
        var piece = world.Read<PropsComponent>(world.Query().All<PropsComponent>().First).Body.Transform;
        // The piece is laid right under the car, which then drops from 0.6 m. The car must end at
        // ground level and not on the bench, which is 0.48 m high.
        piece.SetPose(new Vector3(0, 0, -30), Quaternion.Identity);
        car.Transform.SetPose(new Vector3(0, 0.6f, -30), Quaternion.Identity);
        car.Velocity = car.AngularVelocity = default;
        Run(3);
        Assert.InRange(car.Transform.Position.Y, -0.2f, 0.1f);
    }

    /// <summary>One player sees the car a little aside, turned and slower than the other.</summary>
    [Fact]
    public void A_bin_lands_in_the_same_place_for_two_players()
    {
        var places = new List<Vector3>();
        // These speeds are in m/s, unlike those of Drive.
        foreach (var (aside, turn, speed) in new[] { (0f, 0f, 10.5f), (0.3f, 0.1f, 9.8f) })
        {
            LookAtStreet(true);
            car.Transform.SetPose(new Vector3(aside, 0, 53), Quaternion.CreateFromAxisAngle(Vector3.UnitY, turn));
            car.Object.IsActive = true;
            car.Velocity = car.Transform.Forward * speed;
            Run(5);
            places.Add(world.Read<PropsComponent>(world.Query().All<PropsComponent>().First).Body.Transform.Position);
            // The car leaves before the camera turns away, so that the bin stands again and the
            // second round starts from the same state.
            Drive(0, -60, seconds: 20);
            LookAtStreet(false);
            Run(1);
        }
        Assert.Equal(["-30 breaks", "-30 stands", "-30 breaks", "-30 stands"], heard);
        // The bin stood at z = 60, so a place beyond 61 shows that it was really thrown forward.
        Assert.True(Vector3.Distance(places[0], places[1]) < 0.3f && places[0].Z > 61, $"{places[0]} and {places[1]}");
    }

    /// <summary>
    /// Another player's car is drawn ahead of its last reported position. It brakes before the first lamp, although the drawn car runs over
    /// it. Then it really hits the second lamp, although the drawn car stays behind.
    /// </summary>
    [Fact]
    public void Another_players_car_breaks_only_what_it_has_hit_itself()
    {
        LookAtStreet(true);
        // A kinematic body isn't moved by forces, so the car is drawn just where Follow puts it.
        car.IsKinematic = true;
        car.Transform.Position = new Vector3(0, 0, -5);
        car.Object.IsActive = true;
        var marker = car.Object.Get<CarMarker>()!;
        // The reported front goes from z = -2.8 to -0.8 and stops short of the lamp at 0, while
        // the drawn front reaches 1.2.
        Follow(reported: new(0, 0, -5), speed: 8, drawn: -3);
        Follow(reported: new(0, 0, -3), speed: 0, drawn: -1);
        Assert.Empty(heard);
        Follow(reported: new(30, 0, -5), speed: 8, drawn: -3);
        Follow(reported: new(30, 0, -3), speed: 8, drawn: -3);
        // The reported car has jumped from z = -3 to 6, past the lamp at x = 30, while the drawn
        // front waits at -0.8. The lamp must break by the reported way alone.
        Follow(reported: new(30, 0, 6), speed: 0, drawn: -3);
        Assert.Equal(["-8 breaks"], heard);

        void Follow(Vector3 reported, float speed, float drawn)
        {
            marker.Report(reported, Quaternion.Identity, new Vector3(0, 0, speed), clock.Now);
            car.Transform.Position = reported with { Z = drawn };
            Run(5 * Step);
        }
    }

    /// <summary>The car has tipped over and comes down slowly.</summary>
    [Fact]
    public void A_bench_breaks_under_the_weight_of_a_car()
    {
        // This collider holds the tilted car up like a standing bench, until the break event
        // destroys it. Only then can the car come down to the height asserted at the end.
        var solid = new SceneObject("bench").Add<BoxCollider>();
        (solid.Size, solid.Center) = (bench.Solids[0].Size, bench.Solids[0].Center);
        solid.Transform.Position = new Vector3(1.6f, 0, 40);
        MetrovaEvent.Subscribe(CityEvents.PropBreaks, _ => solid.Object.DestroyNow());
        car.Transform.SetPose(new Vector3(0.9f, 0.7f, 40), Quaternion.CreateFromAxisAngle(Vector3.UnitZ, 0.4f));
        car.Object.IsActive = true;
        Run(4);
        Assert.Equal(["-20 breaks"], heard);
        Assert.InRange(car.Transform.Position.Y, -0.2f, 0.1f);
    }

    /// <summary>
    /// The camera stands at z = -40, so the props at 0, 40 and 60 are either ahead of it or behind
    /// it. The short run lets the loop take in the new view.
    /// </summary>
    void LookAtStreet(bool looks)
    {
        camera.Transform.Position = new Vector3(0, 2, -40);
        camera.Transform.LookAt(new Vector3(0, 2, looks ? 0 : -80));
        Run(0.1f);
    }

    /// <summary>Drives the car along z at this speed in km/h, from this place.</summary>
    void Drive(float speed, float from, float seconds)
    {
        car.Transform.SetPose(new Vector3(0, 0, from), Quaternion.Identity);
        car.Object.IsActive = true;
        car.Velocity = new Vector3(0, 0, speed / 3.6f);
        Run(seconds);
    }

    /// <summary>
    /// Part of a step counts as a whole one: 0.1 s takes three steps of 0.04 s. The tiny extra time
    /// keeps rounding from leaving the clock just short of a step.
    /// </summary>
    void Run(float seconds)
    {
        for (var left = seconds; left > 0; left -= Step)
        {
            clock.Advance(Step + 1e-9);
            loop.Step();
        }
    }
}
