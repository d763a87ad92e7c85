/*
 * Walks a CharacterMotor through small physics scenes and checks where it ends up. Each test
 * builds its surroundings, adds a Walker that gives the motor its velocity, and calls Frames,
 * which advances a hand-driven clock and steps the loop. Nothing moves between those calls, so
 * most expected places are plain arithmetic: speed times 0.04 s times the number of frames. xUnit
 * makes a new instance for each test case, and Dispose unloads the scene so that its obstacles
 * don't stay for the next one.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Physics;

namespace GameTests;

public sealed class CharacterMotorTests : IDisposable
{
    readonly ManualClock clock = new();
    readonly GameLoop loop;
    readonly Scene scene = Scene.Open("motor");

    public CharacterMotorTests()
    {
        loop = new GameLoop(clock);
        PhysicsWorld.RunIn(loop);
        TavroManager.CreateInstance().Forget();
        loop.Step();
    }

    public void Dispose() => scene.Unload();

    /// <summary>
    /// A person walks over two metres of flat ground and then over the given obstacle: 40 steps at 5 m/s, or 8 m if nothing stops him.
    /// </summary>
    [Theory]
    [InlineData("flat", 8, 0, true)]
    [InlineData("slope up, 30 degrees", 7.2, 3, true)]
    [InlineData("slope down, 30 degrees", 7.2, -3, true)]
    [InlineData("slope up, 60 degrees", 1.8, 0, true)]
    [InlineData("step up, 0.3 m", 8, 0.3, true)]
    [InlineData("step down, 0.3 m", 8, -0.3, true)]
    [InlineData("step up, 0.5 m", 1.69, 0, true)]
    [InlineData("stairs", 7.9, 2, true)]
    [InlineData("wall", 1.69, 0, true)]
    [InlineData("corner", 1.69, 0, true)]
    [InlineData("ceiling at 1.5 m", 1.69, 0, true)]
    [InlineData("ceiling at 1.9 m", 8, 0, true)]
    [InlineData("kerb of 0.12 m and back", 8, 0, true)]
    [InlineData("ledge, 0.5 m", 8, 0, false)]
    [InlineData("nothing", 8, 0, false)]
    public void A_person_passes_low_obstacles_and_stops_at_high_ones(string ahead, double z, double y, bool isStable)
    {
        // Flat ground from z = -8 to 2 with its top at y = 0. Whatever lies ahead begins at z = 2.
        Box(new Vector3(0, -0.5f, -3), new Vector3(20, 1, 10));
        var height = ahead.Contains("0.3 m") ? 0.3f : 0.5f;
        switch (ahead.Split(',')[0])
        {
            case "slope up":
                // Negative angles lead up. At 30 degrees, 6 of the 8 m run along the slope, so z =
                // 2 + 6 · cos 30° = 7.2 and y = 6 · sin 30° = 3.
                Slope(ahead.Contains("60") ? -60 : -30);
                break;
            case "slope down":
                Slope(30);
                break;
            case "step up":
                Floor(height);
                break;
            case "step down":
                Floor(-height);
                break;
            case "stairs":
                // Each box is one step, 0.2 m higher and 0.3 m further on than the last. The
                // fronts go from z = 2 to 4.7 and the top step is at 2 m.
                for (var i = 1; i <= 10; i++)
                    Box(new Vector3(0, 0.2f * i - 0.5f, 11.7f + 0.3f * i), new Vector3(20, 1, 20));
                break;
            case "kerb of 0.12 m and back":
                Floor(0);
                Box(new Vector3(0, 0, 4), new Vector3(20, 0.24f, 2));
                break;
            case "ledge":
                // The motor follows the 0.3 m step down but must not follow this drop. The person
                // then walks on through the air at y = 0, because Walker adds no gravity unless
                // Falls is set.
                Floor(-0.5f);
                break;
            case "nothing":
                break;
            default:
                Floor(0);
                break;
        }
        // The number in the name is the height of the underside: the box is 2 m thick and its
        // centre 1 m higher. Its front is at z = 2, like the wall's.
        if (ahead.StartsWith("ceiling"))
            Box(new Vector3(0, float.Parse(ahead.Split(' ')[2], System.Globalization.CultureInfo.InvariantCulture) + 1, 12),
                new Vector3(20, 2, 20));
        if (ahead is "wall" or "corner")
            Box(new Vector3(0, 1, 3), new Vector3(20, 4, 2));
        // The side wall's face is at x = 0.3 and the walker pushes towards it at 1 m/s, so two
        // walls stop him at once.
        if (ahead == "corner")
            Box(new Vector3(1.3f, 1, 0), new Vector3(2, 4, 20));
        var walker = Walker(new Vector3(ahead == "corner" ? 1 : 0, 0, 5));
        Frames(40);
        var place = walker.Motor.TransientPosition;
        Assert.True(Math.Abs(place.Z - z) < 0.1 && Math.Abs(place.Y - y) < 0.1 && Math.Abs(place.X) < 0.1, $"The person is at {place}.");
        // Both flags share one expectation: past the ledge, no ground at all may be found, not
        // merely unstable ground.
        Assert.Equal((isStable, isStable), (walker.Motor.GroundingStatus.IsStableOnGround, walker.Motor.GroundingStatus.FoundAnyGround));
    }

    [Fact]
    public void A_fall_ends_on_a_gentle_slope_and_continues_down_a_steep_one()
    {
        var places = new List<float>();
        foreach (var angle in new[] { 30, 60 })
        {
            // A positive angle lets the ground fall away towards +z, so sliding shows as a growing
            // z. The box turns about its own centre and stays below the starting point at 2 m.
            var turn = Angles.ToRotation(new Vector3(angle, 0, 0));
            var slope = Box(new Vector3(0, -0.5f, 0), new Vector3(20, 1, 40), turn);
            var walker = Walker(default);
            walker.Motor.SetPosition(new Vector3(0, 2, 0));
            walker.Falls = true;
            Frames(40);
            var place = walker.Motor.TransientPosition;
            var ground = walker.Motor.GroundingStatus;
            Assert.Equal((true, angle == 30), (ground.FoundAnyGround, ground.IsStableOnGround));
            places.Add(place.Z);
            // Both must go at once, or the second angle would be tested among the remains of the
            // first.
            slope.DestroyNow();
            walker.Motor.Object.DestroyNow();
        }
        Assert.Equal(0, places[0], 0.2f);
        Assert.True(places[1] > 3, $"The person only slid {places[1]} m.");
    }

    [Fact]
    public void A_person_slides_along_a_slanting_wall_at_reduced_speed()
    {
        Box(new Vector3(0, -0.5f, 0), new Vector3(40, 1, 40));
        // The near face passes through x = 0, z = 3 at 45 degrees. He meets it at z ≈ 2.58 after
        // 0.52 s. For the other 1.08 s only 5 · cos 45° ≈ 3.5 m/s remains, which adds about 2.7 m
        // to both x and z.
        Box(new Vector3(-0.354f, 1, 3.354f), new Vector3(30, 4, 1), Angles.ToRotation(new Vector3(0, -45, 0)));
        var walker = Walker(new Vector3(0, 0, 5));
        Frames(40);
        Near(new Vector3(2.7f, 0, 5.28f), walker.Motor.TransientPosition, 0.15f);
    }

    [Fact]
    public void A_person_who_pushes_against_the_wall_beside_stairs_still_climbs_them()
    {
        Box(new Vector3(0, -0.5f, 0), new Vector3(40, 1, 40));
        Box(new Vector3(0, 5, 3), new Vector3(40, 10, 2));
        for (var i = 1; i <= 10; i++)
            Box(new Vector3(-10 - 0.3f * i, 0.2f * i - 0.5f, 0), new Vector3(20, 1, 20));
        // The z part only presses him against the wall. In 60 frames (2.4 s) the x part covers 6
        // m, from 1 to -5, if no step holds him up.
        var walker = Walker(new Vector3(-2.5f, 0, 1.5f));
        walker.Motor.SetPosition(new Vector3(1, 0.02f, 1.6f));
        Frames(60);
        Near(new Vector3(-5, 2, 1.69f), walker.Motor.TransientPosition, 0.2f);
    }

    [Fact]
    public void A_platform_carries_and_turns_the_person_on_it()
    {
        var platform = Box(new Vector3(0, -0.5f, 0), new Vector3(6, 1, 6));
        var ride = new Ride();
        platform.Add<PhysicsMover>().MoverController = ride;
        // He has no velocity of his own and Walker.UpdateRotation is empty, so his movement and
        // turn must come from the platform.
        var walker = Walker(default);
        walker.Motor.SetPosition(new Vector3(1, 0.01f, 0));
        Frames(50);
        // After two seconds the platform has made a quarter turn to the right, and moved four metres along x and one metre up.
        Near(new Vector3(4, 1, -1), walker.Motor.TransientPosition);
        Near(Vector3.UnitX, Vector3.Transform(Vector3.UnitZ, walker.Motor.TransientRotation));
        Assert.True(walker.Motor.GroundingStatus.IsStableOnGround);
    }

    /// <summary>The seams between triangles must not stop, lift or turn the person.</summary>
    [Fact]
    public void Ground_made_of_many_triangles_is_as_smooth_as_a_plane()
    {
        var builder = new MeshBuilder();
        for (var x = -4; x < 4; x++)
            for (var z = -2; z < 20; z++)
                builder.AddQuad(new(x, 0, z), new(x, 0, z + 1), new(x + 1, 0, z + 1), new(x + 1, 0, z), Color32.Rgb(0));
        new SceneObject("ground").Add<MeshCollider>().Mesh = new Mesh(builder.ToMesh());
        var walker = Walker(new Vector3(0.7f, 0, 7));
        for (var i = 1; i <= 50; i++)
        {
            // Checking after each single step catches a jolt at one seam that might even out
            // later. 7 m/s for 0.04 s gives 0.28 m.
            Frames(1);
            var place = walker.Motor.TransientPosition;
            Assert.True(Math.Abs(place.Y) < 0.02 && Math.Abs(place.Z - 0.28f * i) < 0.01, $"In step {i} the person is at {place}.");
        }
    }

    [Fact]
    public void Invalid_positions_are_ignored()
    {
        Floor(0);
        var walker = Walker(new Vector3(float.NaN, 0, 1));
        Frames(2);
        walker.Motor.SetPosition(new Vector3(0, float.PositiveInfinity, 0));
        Frames(2);
        Near(default, walker.Motor.TransientPosition);
    }

    /// <summary>Two people appear at the same place.</summary>
    [Fact]
    public void A_person_inside_another_one_can_walk_out_but_not_in_again()
    {
        Box(new Vector3(0, -0.05f, 5), new Vector3(20, 0.1f, 20));
        var other = new SceneObject("other");
        other.Transform.Position = new Vector3(0, 0.01f, 5);
        other.Add<RigidBody>().IsKinematic = true;
        var body = other.Add<CapsuleCollider>();
        body.Radius = 0.3f;
        body.Height = 1.8f;
        body.Center = new Vector3(0, 0.9f, 0);
        var walker = Walker(default);
        walker.Motor.SetPosition(new Vector3(0, 0.02f, 5));
        Frames(10);
        Near(new Vector3(0, 0, 5), walker.Motor.TransientPosition);
        walker.Velocity = new Vector3(0, 0, 3);
        Frames(25);
        Near(new Vector3(0, 0, 8), walker.Motor.TransientPosition);
        // The way back would also be 3 m, to z = 5, but now the other capsule blocks it 0.6 m from
        // its centre, of which 0.3 m is its own radius.
        walker.Velocity = -walker.Velocity;
        Frames(25);
        Near(new Vector3(0, 0, 5.6f), walker.Motor.TransientPosition);
    }

    /// <summary>A streamed house may load late, around a person. The shortest way out of it would lead through the ground.</summary>
    [Fact]
    public void A_person_inside_a_new_house_stays_on_the_ground_and_can_walk_out()
    {
        Floor(0);
        var walker = Walker(default);
        walker.Motor.SetPosition(new Vector3(0, 0.01f, 5));
        Frames(5);
        Box(new Vector3(0, 4, 5), new Vector3(8, 8, 8));
        Frames(10);
        Assert.InRange(walker.Motor.TransientPosition.Y, -0.02f, 0.1f);
        walker.Velocity = new Vector3(0, 0, 5);
        Frames(60);
        Assert.InRange(walker.Motor.TransientPosition.Z, 9, 20);
    }

    /// <summary>A player gets off where a car is just passing. The shortest way out of the car would lead over its roof.</summary>
    [Fact]
    public void A_person_inside_a_moving_car_is_not_lifted_onto_its_roof()
    {
        Floor(0);
        var car = new SceneObject("car").Add<RigidBody>();
        car.IsKinematic = true;
        car.Transform.Position = new Vector3(0, 0.83f, 5);
        car.Object.Add<BoxCollider>().Size = new Vector3(2.4f, 1.1f, 4);
        var walker = Walker(default);
        walker.Motor.SetPosition(new Vector3(0, 0.01f, 5));
        // The car moves 0.2 m per frame and its rear starts 2 m behind him, so the checks cover
        // both the overlap and the time after it has passed.
        for (var frame = 0; frame < 30; frame++)
        {
            car.MoveTo(car.Position + Vector3.UnitZ * 0.2f, Quaternion.Identity);
            Frames(1);
            Assert.InRange(walker.Motor.TransientPosition.Y, -0.02f, 0.1f);
        }
    }

    /// <summary>
    /// If a coordinate is NaN, the distance is NaN and the comparison false, so an invalid position
    /// fails too.
    /// </summary>
    static void Near(Vector3 expected, Vector3 actual, float within = 0.05f) =>
        Assert.True(Vector3.Distance(expected, actual) < within, $"expected {expected}, was {actual}");

    sealed class Ride : IMoverController
    {
        float time;

        public void UpdateMovement(out Vector3 goalPosition, out Quaternion goalRotation, float deltaTime)
        {
            time += deltaTime;
            goalPosition = new Vector3(2 * time, -0.5f + time / 2, 0);
            goalRotation = Angles.ToRotation(new Vector3(0, 45 * time, 0));
        }
    }

    /// <summary>
    /// Links motor and walker in both directions before the first frame: the motor asks the walker
    /// for a velocity, and the walker reads the motor's ground status.
    /// </summary>
    Walker Walker(Vector3 velocity)
    {
        var walker = new Walker { Velocity = velocity, Motor = new SceneObject("walker").Add<CharacterMotor>() };
        walker.Motor.CharacterController = walker;
        return walker;
    }

    void Frames(int count)
    {
        for (var i = 0; i < count; i++)
        {
            // The expected places count this as 0.04 s; even over 60 frames the excess is far
            // below the tolerances.
            clock.Advance(0.0400001);
            loop.Step();
        }
    }

    static void Floor(float height) => Box(new Vector3(0, height - 0.5f, 12), new Vector3(20, 1, 20));

    /// <summary>
    /// The offset from z = 2 is turned together with the box, so the near edge of the top surface
    /// stays at y = 0, z = 2 for any angle and meets the flat ground.
    /// </summary>
    static void Slope(float angle)
    {
        var turn = Angles.ToRotation(new Vector3(angle, 0, 0));
        Box(new Vector3(0, 0, 2) + Vector3.Transform(new Vector3(0, -0.5f, 10), turn), new Vector3(20, 1, 20), turn);
    }

    static SceneObject Box(Vector3 center, Vector3 size, Quaternion? turn = null)
    {
        var box = new SceneObject("box");
        box.Transform.SetPose(center, turn ?? Quaternion.Identity);
        box.Add<BoxCollider>().Size = size;
        return box;
    }
}

sealed class Walker : ICharacterController
{
    public required CharacterMotor Motor { get; init; }
    public Vector3 Velocity { get; set; }

    public void UpdateRotation(ref Quaternion rotation, float deltaTime) { }

    public bool Falls { get; set; }

    /// <summary>
    /// Without Falls, the wanted velocity replaces the current one in each update, so no gravity or
    /// braking builds up. With Falls, Velocity is ignored and downward speed grows only while the
    /// ground isn't stable.
    /// </summary>
    public void UpdateVelocity(ref Vector3 velocity, float deltaTime)
    {
        if (!Falls)
            velocity = Velocity;
        else if (!Motor.GroundingStatus.IsStableOnGround)
            velocity.Y -= 9.81f * deltaTime;
    }

    public void AfterCharacterUpdate(float deltaTime) { }
}
