/*
 * Drives a simple car through the real physics step and checks how far it goes and whether it
 * stays upright. Both tests repeat their run at 25 and 50 steps a second, since the outcome must
 * not depend on the step length. A run builds ground with Solid, puts a TestCar on it, sets its
 * controls and lets Run advance the physics. The objects of a run are destroyed at its end,
 * because the next rate uses the same scene.
 */
using System.Numerics;
using Core;
using Engine.Physics;
using Engine;

namespace EngineTests;

/// <summary>A box of 1300 kg on four wheels.</summary>
public sealed class WheelTests : IDisposable
{
    /// <summary>
    /// xUnit creates a new instance for each case, so each case opens its own scene, and Dispose
    /// unloads it.
    /// </summary>
    readonly Scene scene = Scene.Open("wheels");

    public void Dispose() => scene.Unload();

    /// <summary>
    /// Each case has the car's speed in m/s, the torque of motor and brakes, the slope in degrees, the least and the greatest distance in
    /// metres that the car may move in three seconds, and the height of an obstacle in metres.
    /// </summary>
    [Theory]
    [InlineData("stands where it was put", 0, 0, 0, 0, -0.01f, 0.01f)]
    [InlineData("stands on a hill, braked", 0, 0, 1000, -25, -0.02f, 0.02f)]
    [InlineData("rolls down it without a brake", 0, 0, 0, -10, -13, -11)]
    [InlineData("drives off", 0, 900, 0, 0, 14, 18)]
    [InlineData("rolls on", 13, 0, 0, 0, 38, 39)]
    [InlineData("brakes just before the wheels lock", 13, 0, 700, 0, 13, 15.5f)]
    [InlineData("slides with locked wheels", 13, 0, 5000, 0, 15, 18)]
    [InlineData("climbs a kerb", 13, 0, 0, 0, 30, 38.7f, 0.12f)]
    [InlineData("stops at a thin wall", 50, 0, 0, 0, 11, 13, 3)]
    public void A_car_moves_the_expected_distance(string does, float speed, float motor, float brake, float hill,
        float least, float most, float obstacle = 0)
    {
        foreach (var rate in new[] { 25, 50 })
        {
            Time.StepLength = 1f / rate;
            var turn = Angles.ToRotation(new Vector3(hill, 0, 0));
            // The box is 1 m thick and its centre lies half a metre below the origin along the
            // tilted up direction, so the upper face passes through the origin at any slope.
            var ground = Solid(-0.5f * Vector3.Transform(Vector3.UnitY, turn), new Vector3(40, 1, 300));
            ground.Transform.Rotation = turn;
            // Solid has added the collider before the rotation is set, so it is refreshed
            // afterwards.
            ground.Get<BoxCollider>()!.Refresh();
            // A car that has to stand is braked while it settles. A moving one isn't, or it would
            // lose its speed before the measurement begins.
            var car = new TestCar(turn, speed) { Brake = speed == 0 ? brake : 0 };
            car.Run(1);
            var from = car.Body.Position;
            // The centre is 15 m ahead. A kerb is 10 m long and begins after 10 m; a wall is 0.2 m
            // thick. The car's nose is 2.2 m before its centre, so it meets the wall after 15 -
            // 0.1 - 2.2 = 12.7 m.
            var hurdle = Solid(from + new Vector3(0, obstacle / 2, 15), new Vector3(20, obstacle, obstacle > 1 ? 0.2f : 10));
            hurdle.IsActive = obstacle > 0;
            (car.Motor, car.Brake) = (motor, brake);
            car.Run(3);
            // Distance along the slope, negative when the car rolls backwards.
            var way = Vector3.Dot(car.Body.Position - from, Vector3.Transform(Vector3.UnitZ, turn));
            Assert.True(way >= least && way <= most, $"{does}, at {rate} steps a second: {way:0.00} m");
            // The slope is taken out of the car's rotation. What is left has the cosine of the
            // tilt as Y, so 0.99 allows about 8 degrees.
            Assert.InRange(Vector3.Transform(Vector3.UnitY, car.Body.Rotation * Quaternion.Conjugate(turn)).Y, 0.99f, 1.001f);
            Assert.InRange(car.Body.Position.X, -0.1f, 0.1f);
            car.Body.Object.DestroyNow();
            ground.DestroyNow();
            hurdle.DestroyNow();
        }
    }

    /// <summary>
    /// The speed is in km/h here, 130 being 36.1 m/s, and the height is that of the centre of mass.
    /// </summary>
    [Theory]
    [InlineData(40, 30, 0.47f)]
    [InlineData(130, 7, 0.47f)]
    [InlineData(130, 7, 0.9f)]
    public void Full_steering_to_both_sides_does_not_turn_a_car_over(float speed, float degrees, float height)
    {
        foreach (var rate in new[] { 25, 50 })
        {
            Time.StepLength = 1f / rate;
            var ground = Solid(new Vector3(0, -0.5f, 0), new Vector3(600, 1, 600));
            var car = new TestCar(Quaternion.Identity, speed / 3.6f, height) { Steer = degrees };
            car.Run(2);
            // The car must really have turned, by at least 17 degrees, or the swerve to the other
            // side would prove nothing.
            Assert.InRange(Vector3.Transform(Vector3.UnitZ, car.Body.Rotation).X, 0.3f, 1);
            car.Steer = -degrees;
            for (var i = 0; i < 30; i++)
            {
                car.Run(0.1f);
                // 0.9 is the cosine of about 26 degrees. The tilt is checked throughout the
                // swerve, as a car could tip and fall back.
                Assert.InRange(Vector3.Transform(Vector3.UnitY, car.Body.Rotation).Y, 0.9f, 1);
            }
            car.Body.Object.DestroyNow();
            ground.DestroyNow();
        }
    }

    static SceneObject Solid(Vector3 place, Vector3 size)
    {
        var solid = new SceneObject("solid");
        solid.Transform.Position = place;
        solid.Add<BoxCollider>().Size = size;
        return solid;
    }

    sealed class TestCar
    {
        /// <summary>
        /// The front wheels come first, at indices 0 and 1, then the rear ones. Motor and Steer
        /// rely on this order.
        /// </summary>
        readonly Wheel[] wheels;

        public TestCar(Quaternion turn, float speed, float height = 0.47f)
        {
            var root = new SceneObject("car");
            root.Transform.Rotation = turn;
            var box = root.Add<BoxCollider>();
            box.Size = new Vector3(1.8f, 1.1f, 4.4f);
            box.Center = new Vector3(0, 0.85f, 0);
            Body = root.Add<RigidBody>();
            Body.Mass = 1300;
            // At 50 m/s and 25 steps a second the car moves 2 m in a step, ten times the thickness
            // of the wall.
            Body.IsContinuous = true;
            Body.CenterOfMass = new Vector3(0, height, 0);
            Body.Velocity = new Vector3(0, 0, speed);
            wheels = [.. new[] { (-0.75f, 1.3f), (0.75f, 1.3f), (-0.75f, -1.3f), (0.75f, -1.3f) }.Select(at =>
            {
                var place = new SceneObject("wheel", root.Transform);
                place.Transform.LocalPosition = new Vector3(at.Item1, 0.34f + 0.1f, at.Item2);
                var wheel = place.Add<Wheel>();
                wheel.Mass = Body.Mass / 15;
                // A spring that gives way by SuspensionDistance * SpringTarget carries a quarter
                // of the car's weight, 1300 * 9.81 / 4 = 3188 N.
                wheel.SpringStiffness = Body.Mass * 9.81f / 4 / (wheel.SuspensionDistance * wheel.SpringTarget);
                return wheel;
            })];
        }

        public RigidBody Body { get; }

        /// <summary>
        /// Each rear wheel gets the full value, so 900 makes 1800 in all.
        /// </summary>
        public float Motor { set => wheels[2].MotorTorque = wheels[3].MotorTorque = value; }

        public float Brake { set => Array.ForEach(wheels, wheel => wheel.BrakeTorque = value); }

        public float Steer { set => wheels[0].SteerAngle = wheels[1].SteerAngle = value; }

        public void Run(float seconds)
        {
            // The small deduction keeps a rounding error from adding a step. A part of a step
            // counts as a whole one: 0.1 s at 25 steps a second is 2.5, which makes 3 steps.
            for (var i = 0; i < seconds / Time.StepLength - 0.01f; i++)
                PhysicsWorld.Step(Time.StepLength);
        }
    }
}
