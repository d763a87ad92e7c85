using Engine.Physics;
using PicturesTests.Walking;
using Veyra.World.Vehicles;
using Xunit;

namespace PicturesTests;

/// <summary>
/// The player gets into a car and drives by keys round two bends, turns with the handbrake and hits a wall: once with 25 physics steps a
/// second and once with 50. Both drives end at the same place, and the camera stays out of the walls.
/// </summary>
public class FirstDrive() : GroundPicture(900, 900, Asphalt)
{
    /// <summary>On a busy machine a car may appear a frame later.</summary>
    protected override int Tolerated => 20;

    /// <summary>The keys held and for how many seconds, and the car's expected place in metres and heading in degrees after that.</summary>
    static readonly (string Keys, double Seconds, float Across, float Along, float Turn)[] stretches =
    [
        ("F", 0.3, 0, 0, 0), ("", 5, 0, 0, 0), ("W", 3, 0, 22, 0), ("W D", 1.6, 9, 46, 45), ("W", 1, 24, 57, 55), ("W A", 1.5, 42, 81, 17),
        ("W", 1.5, 47, 116, 7), ("D Space", 1.6, 56, 149, 88), ("", 1, 63, 160, 137), ("W", 4, 67, 149, 178), ("W", 1.2, 68, 133, 185),
    ];

    protected override void Build()
    {
        base.Build();
        for (var i = 0; i < 60; i++)
            TestGround.Box(new(i % 8 * 40 - 140, 0.005f, i / 8 * 40 - 100), new(0.3f, 0.01f, 6), 0xF2EBDD);
        TestGround.Box(new(-6.2f, -0.425f, 0), new(10, 1, 40), 0xD9C6A5);
        TestGround.Box(new(71, 2, 128), new(28, 4, 1), 0xD98E5F);
    }

    protected override Picture Take()
    {
        Camera.Object.DestroyNow();
        TestGround.Enter(content, new Vector3(-2.5f, 0.1f, 1));
        var moments = new List<Picture>();
        var faults = new List<string>();
        var inWalls = 0;
        var touched = new Collider[1];
        foreach (var rate in new[] { 25, 50 })
        {
            Core.Time.StepLength = 1f / rate;
            var player = TestGround.Player;
            player.Motor.SetPositionAndRotation(new Vector3(-2.5f, 0.1f, 1), System.Numerics.Quaternion.Identity);
            var car = new ParkedCar(1, new Vector3(0, 0.05f, 0), 0);
            foreach (var (keys, seconds, across, along, turn) in stretches)
            {
                for (var left = seconds; left > 0.01; left -= 0.25)
                {
                    car.Tell(player.FsmComp.CurrentState is SeatedStateBase ? 1ul : 0);
                    TestGround.Hold(keys, Math.Min(left, 0.25), Watch);
                }
                var at = car.Vehicle.Transform.Position;
                var turned = MathF.IEEERemainder(car.Vehicle.Transform.WorldAngles.Y - turn, 360);
                if (MathF.Abs(at.X - across) > 4 || MathF.Abs(at.Z - along) > 4 || MathF.Abs(turned) > 12)
                    faults.Add($"{rate} steps a second, after {seconds} s of '{keys}': {at.X:0}, {at.Z:0}, turned {turned + turn:0}");
                if (rate == 25)
                    moments.Add(Graphics.Read().Resized(320, 180));
            }
            EventManager.SendEvent(PlayerEvents.ForceExitVehicle);
            car.Remove();
            TestGround.Hold("", 1);
        }
        if (inWalls > 0)
            faults.Add($"the camera was inside walls for {inWalls} frames");
        Assert.True(faults.Count == 0, string.Join('\n', faults));
        return Sheet.Of(moments, 4);

        void Watch() => inWalls += PhysicsWorld.Overlap(Capsule.Sphere(0.05f), CameraManager.CameraKit.CameraTrans.Position, touched,
            Layers.Mask("Grounds"), TriggerRule.Ignore);
    }
}
