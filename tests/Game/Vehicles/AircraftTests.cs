/*
 * Tests aircraft by calling their step directly and reading the result from the rigid body,
 * without running a frame of the loop. The tests share a body and a configuration, which they
 * change before or between flights. The test framework creates a new instance of the class for
 * each test, so such changes don't reach the next one.
 */
using System.Numerics;
using Engine;
using Engine.Physics;
using Veyra.World.Vehicles;

namespace GameTests.Vehicles;

/// <summary>Tests the parts that an aeroplane can have besides its wings, and whether a helicopter has landed.</summary>
public sealed class AircraftTests : IDisposable
{
    readonly ManualClock clock = new();
    readonly GameLoop loop;
    readonly RigidBody body = new SceneObject("aeroplane").Add<RigidBody>();
    readonly AircraftConfigHolder config = new SceneObject("settings").Add<AircraftConfigHolder>();

    public AircraftTests() => PhysicsWorld.RunIn(loop = new GameLoop(clock));

    public void Dispose()
    {
        body.Object.DestroyNow();
        config.Object.DestroyNow();
    }

    [Fact]
    public void Flaps_and_wheels_follow_the_speed()
    {
        config.flaps = [default, new Vector4(0.1f, 0, 20, 15), new Vector4(0.2f, 0, 13, 30)];
        config.gears = [new SceneObject("wheel", body.Transform).Transform];
        var plane = new Aircraft(config, body);
        // The order of these calls matters, as the wheels remember their state. They are down at
        // 17 m/s when they were down before, but still up at 16 m/s after the fast flight, and
        // come down again by 14 m/s. The flaps depend on the speed alone: W is the result, and Z
        // the speed up to which an entry applies, so 12 gives 30, 17 gives 15, and 30 falls back
        // to the first entry.
        Assert.Equal((30, true), At(12));
        Assert.Equal((15, true), At(17));
        Assert.Equal((0, false), At(30));
        Assert.Equal((15, false), At(16));
        Assert.Equal((15, true), At(14));

        (float, bool) At(float speed)
        {
            body.Velocity = new Vector3(0, 0, speed);
            plane.Step(0.04f);
            return (plane.Flap.W, plane.IsGearDown);
        }
    }

    /// <summary>A passenger's client doesn't simulate the flight, but mustn't let the passenger get out in the air.</summary>
    [Fact]
    public void A_helicopter_that_another_client_flies_is_not_on_the_ground()
    {
        body.Transform.SetPose(new Vector3(0, 300, 0), Quaternion.Identity);
        // The controller is asked without a single step, so the answer can't come from a simulated
        // flight.
        Assert.False(new RotaryController(new HelicopterConfigHolder(), body).IsGrounded);
    }

    [Fact]
    public void Flaps_add_lift_and_wind_pushes_the_plane()
    {
        // This flight is the yardstick: the others differ from it by one setting, so a difference
        // in velocity comes from that setting.
        var still = Fly();
        config.flaps = [new Vector4(0.2f, 0, 0, 0)];
        Assert.True(Fly().Y > still.Y + 0.2f);
        config.flaps = [];
        (config.windDir, config.windVel) = (new Vector3(3, 0, 0), 0.2f);
        Assert.InRange(Fly().X - still.X, 0.05f, 0.1f);

        Vector3 Fly()
        {
            var plane = new Aircraft(config, body);
            // The step changes the body's velocity, so pose and motion are reset to make the
            // flights comparable.
            body.Transform.SetPose(new Vector3(0, 300, 0), Quaternion.Identity);
            (body.Velocity, body.AngularVelocity) = (new Vector3(0, 0, 30), default);
            plane.Step(0.04f);
            return body.Velocity;
        }
    }
}
