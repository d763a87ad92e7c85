/*
 * Lays five grounds side by side, sets one car on each in turn at the same speed, brakes, and
 * records how far it went. Dry asphalt comes first because the others are measured against it, and
 * the stones come last because the tyres are checked, and photographed from near, after the loop.
 */
using PicturesTests.Walking;
using Xunit;

namespace PicturesTests;

/// <summary>
/// The saloon brakes from 60 km/h on asphalt, on wet asphalt, on grass, on sand, and on the stones of the hills, which flatten its tyres.
/// </summary>
public class OffRoad : PictureTest
{
    /// <summary>
    /// Both the width of a ground and the distance between their middles, so they meet without a
    /// gap: the third spans x from 45 to 75.
    /// </summary>
    const float Lane = 30;

    /// <summary>Ground tags, whose codes are defined in TagMapData, with colour and wetness.</summary>
    static readonly (string Tag, int Color, float Wetness)[] grounds =
        [("", 0x6B6E7A, 0), ("", 0x4E515C, 1), ("\u0083", 0x98B968, 0), ("\u0084", 0xE0D0B4, 0), ("\u0093", 0xB9AE8E, 0)];

    string content = "";

    protected override void Build() => content = BuildContent();

    protected override Picture Take()
    {
        for (var i = 0; i < grounds.Length; i++)
            TestGround.Box(new Vector3(i * Lane, -0.5f, 60), new Vector3(Lane, 1, 160), grounds[i].Color).Tag = grounds[i].Tag;
        TestGround.Enter(content, new Vector3(0, 0.02f, -4));
        TestGround.WaitFor(ConstDataManager.CreateInstance());
        TestDrive.Begin(1, default);
        Camera.Object.Destroy();
        var side = TestGround.AddCamera(40);
        var car = TestDrive.Vehicle;
        var pictures = new List<Picture>();
        var ways = new List<float>();
        for (var i = 0; i < grounds.Length; i++)
        {
            // Wetness belongs to the whole scene and not to a ground, so it is set anew for each
            // run.
            Graphics.Daylight = Graphics.Daylight with { Wetness = grounds[i].Wetness };
            var start = new Vector3(i * Lane, 0.05f, 10);
            car.Transform.SetPose(start, Quaternion.Identity);
            TestGround.Hold("", 0.1);
            // 60 km/h is 16.7 m/s. The car first gets 0.1 s to settle on the ground, then rolls
            // 0.2 s before braking.
            car.rb.Velocity = new Vector3(0, 0, 60 / 3.6f);
            TestGround.Hold("", 0.2);
            // Ends when the car is nearly still, or after 80 steps of 0.1 s, so a car that doesn't
            // slow down can't hold up the test.
            for (var time = 0; time < 80 && car.speed > 3; time++)
            {
                TestGround.Hold("S", 0.1);
                // The ninth step, 0.9 s into braking, while the car is still moving.
                if (time == 8)
                {
                    side.Transform.Position = car.Transform.Position + new Vector3(5.5f, 2, -6.5f);
                    side.Transform.LookAt(car.Transform.Position + new Vector3(0, 0.4f, -0.6f));
                    Stage.Step();
                    pictures.Add(Graphics.Read().Resized(480, 270));
                }
            }
            // Includes the short roll before the brake, which is equally long in time on each
            // ground.
            ways.Add(car.Transform.Position.Z - start.Z);
            Console.WriteLine($"{grounds[i]}: {ways[^1]:0.0} m");
        }
        // Each other ground must take over 15 % more than dry asphalt: if that took 20 m, more
        // than 23 m.
        Assert.All(ways.Skip(1), way => Assert.True(way > ways[0] * 1.15f));
        Assert.All(car.VehiclePrefabConfig.wheels, static wheel => Assert.True(wheel.deflated));
        side.Transform.Position = car.Transform.Position + new Vector3(3, 0.7f, 2.5f);
        side.Transform.LookAt(car.Transform.Position + new Vector3(0.6f, 0.3f, 0.9f));
        Stage.Run(0.4f);
        pictures.Add(Graphics.Read().Resized(480, 270));
        return Sheet.Of(pictures, 3);
    }
}
