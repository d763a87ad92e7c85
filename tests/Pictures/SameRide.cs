/*
 * Drives each vehicle twice with the same keys, at 25 and at 50 physics steps a second, and
 * compares where the two rides end. Build lays out the ground and the water. The local function
 * Ride sets the step length, makes a new vehicle, holds the keys in vehicle mode, and then removes
 * the vehicle, so that the next ride finds its starting place free.
 */
using PicturesTests.Walking;
using Veyra.World.Vehicles;
using Xunit;

namespace PicturesTests;

/// <summary>With the same keys each kind of vehicle gets equally far at 25 and at 50 physics steps a second.</summary>
public class SameRide : PictureTest
{
    static readonly (int Model, Vector3 Place, (string Keys, double Seconds)[] Ride)[] rides =
    [
        (8, new(0, 0.05f, -40), [("W", 2), ("W D", 1), ("S", 0.6)]), (10, new(0, 0.05f, -40), [("W", 2), ("W A", 1.2), ("W", 0.5)]),
        (11, new(0, -1.5f, 60), [("W", 2), ("W D", 1.5), ("W", 0.5)]), (12, new(0, 0.05f, -40), [("W", 5), ("W Down", 0.8), ("W", 0.6)]),
        (13, new(0, 0.05f, -40), [("W", 2.5), ("Up", 1), ("", 0.8)]),
    ];

    string content = "";

    protected override void Build()
    {
        content = BuildContent();
        // The two boxes meet at Z 0. The ground has its top at 0, and the water at -3.5 + 2 =
        // -1.5, which is the height where vehicle 11 starts.
        TestGround.Box(new(0, -3, -1000), new(2000, 6, 2000), 0x6B6E7A);
        TestGround.Box(new(0, -3.5f, 700), new(2000, 4, 1400), 0x3F7F9C, layer: "Water");
    }

    protected override Picture Take()
    {
        TestGround.Enter(content, new Vector3(60, 0.1f, -40));
        foreach (var (model, place, ride) in rides)
        {
            var (coarse, fine) = (Ride(25), Ride(50));
            var way = Vector3.Distance(coarse, place);
            // A vehicle that doesn't move would end at the same place at both rates, so it must
            // first get somewhere.
            Assert.True(way > 2.5f, $"Vehicle {model} only gets from {place} to {coarse}.");
            // All vehicles except the aircraft take a bend.
            Assert.True(model > 11 || MathF.Abs(coarse.X - place.X) > 1, $"Vehicle {model} doesn't turn on its way to {coarse}.");
            // The tolerance grows with the distance: after 20 it is 0.4 + 1 = 1.4.
            Assert.True(Vector3.Distance(coarse, fine) < 0.4f + way * 0.05f,
                $"Vehicle {model} gets to {coarse} at 25 steps a second, and to {fine} at 50.");

            Vector3 Ride(int rate)
            {
                Core.Time.StepLength = 1f / rate;
                // Vehicle 11 heads out over the water towards positive Z, the others over the
                // ground towards negative Z, so each starts away from the shore.
                var craft = new ParkedCar(model, place, model == 11 ? 0 : 180);
                TestGround.Hold("", 0.5);
                craft.Tell(1);
                TestGround.Hold("", 0.1);
                InputManager.EnterMode<Veyra.Base.Input.VehicleMode>();
                foreach (var (keys, seconds) in ride)
                    TestGround.Hold(keys, seconds);
                // Read before the vehicle is removed.
                var end = craft.Vehicle.rb.Position;
                InputManager.ExitMode<Veyra.Base.Input.VehicleMode>();
                craft.Remove();
                TestGround.Hold("", 0.2);
                return end;
            }
        }
        return Graphics.Read();
    }
}
