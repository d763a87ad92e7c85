/*
 * Covers what a collision does to a vehicle: the damage by speed and point of impact, the removal
 * of a part that has fallen off, and the swing of a door. Damage and doors are plain calculations
 * that need no scene. The fallen part needs a physics world and a loop that runs for several
 * seconds.
 */
using System.Numerics;
using Engine.Physics;

namespace GameTests;

public sealed class CrashTests
{
    /// <summary>
    /// The car hits a wall at this speed in m/s, with this point of its body. Expected is the damage, with a full health of 1000.
    /// </summary>
    [Theory]
    [InlineData(2.7f, 0, 2, 0, "A slow touch while parking does no damage.")]
    [InlineData(10, 0, 2, 100, "The front takes the most damage.")]
    [InlineData(10, 0.8f, 2, 100, "This point is just inside the corner of the front.")]
    [InlineData(10, 2, 1, 50)]
    [InlineData(10, 0.3f, -2, 25, "This point belongs to the rear, not to a side.")]
    [InlineData(60, 0, 2, 400, "The damage doesn't increase above 40 m/s.")]
    public void Damage_grows_with_speed_and_depends_on_the_side(float speed, float x, float z, int expected, string why = "")
    {
        // With the default settings, 10 m/s cost 100 at the front, 50 at the side and 25 at the
        // rear. At the front 60 m/s cost 400, which is what 40 m/s give at the same rate of 10 per
        // m/s.
        var setup = new VehicleMonoConfigHolder();
        Assert.True(expected == VehicleCollisionHandlerComp.DamageOf(speed, new Vector3(x, 0.5f, z), setup), why);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_fallen_part_disappears_from_the_ground(bool vehicleIsGone)
    {
        var clock = new ManualClock();
        var loop = new GameLoop(clock);
        PhysicsWorld.RunIn(loop);
        var car = new SceneObject("car");
        car.Add<VehicleMonoConfigHolder>();
        car.Add<RigidBody>();
        car.Add<Vehicle>();
        var lid = new SceneObject("lid");
        lid.Transform.SetParent(car.Transform);
        var part = lid.Add<VehicleDetachablePart>();
        // Without any strength the part comes off at the next check of its joint.
        part.strength = 0;
        part.CheckJoint(deactivateImmediately: false);
        // The lid is no longer a child of the car, so destroying the car doesn't take the lid
        // along.
        Assert.Null(lid.Transform.Parent);
        if (vehicleIsGone)
            car.Destroy();
        for (var frame = 0; frame < 6 * 60; frame++)
        {
            clock.Advance(1 / 60d);
            loop.Step();
        }
        // Six seconds later the lid is inactive in both cases. It is destroyed only if its vehicle
        // is gone; otherwise it still exists.
        Assert.Equal((vehicleIsGone, false), (lid.IsDestroyed, lid.IsActive));
    }

    /// <summary>A pushed door ends at the same angle after the same time at any frame rate.</summary>
    [Theory]
    [InlineData(30)]
    [InlineData(60)]
    [InlineData(144)]
    public void Doors_open_and_close_equally_at_any_frame_rate(int frameRate)
    {
        var door = new Swing();
        Run(-70, 0.2f);
        Assert.InRange(door.Angle, -40, -36);
        Run(-70, 1.5f);
        Assert.InRange(door.Angle, -70, -69);
        Run(0, 2);
        Assert.InRange(door.Angle, -2, 0);

        void Run(float target, float seconds)
        {
            // The number of steps is rounded up: 0.2 s at 144 frames per second are 28.8, so 29
            // steps or 0.201 s are run. The ranges above leave room for this.
            for (var i = 0; i < seconds * frameRate; i++)
                door.Step(1f / frameRate, 0, 50, target, 8, -70, 0);
        }
    }
}
