/*
 * Moves a box that is marked as a car towards three walking people and returns a sheet of pictures
 * of what follows. Build makes the street and the camera, and Take places the people, pushes the
 * car by hand before each step and reads the pictures.
 */
using CitySim.Core;
using CitySim.Crowd;
using PicturesTests.Walking;

namespace PicturesTests;

/// <summary>A car hits a person at 36 km/h. There is a tenth of a second between the pictures.</summary>
public class KnockedDown : PictureTest
{
    protected override int Tolerated => 30;

    const int Columns = 3, Rows = 3;

    SmallStreet street = null!;

    protected override void Build()
    {
        street = new SmallStreet(people: 3);
        Camera.FieldOfView = 46;
        LookFrom(new Vector3(7, 1.9f, 4), new Vector3(0, 0.9f, 4));
    }

    protected override Picture Take()
    {
        var look = new PedestrianSkinComponent { Outfit = 1, FirstColor = street.Catalogue.ColorsOfPerson * 3 };
        for (var i = 0; i < 3; i++)
            street.Put(i, new Vector3(i * -2, 0, i), new Vector3(i * -2, 0, 20),
                ActionState.MovingToNextTargetPoint, look with { Figure = i % 2 });
        var car = TestGround.Box(new Vector3(0, 0.7f, -7), new Vector3(1.8f, 1, 4), 0x2F6F73, layer: "Car").Add<CarMarker>();
        car.Center = default;
        var pictures = new List<Picture>();
        // The loop runs for 12 + 27 = 39 frames and keeps frames 12, 15 and so on to 36: nine
        // pictures, which fill the sheet.
        for (var frame = 0; frame < 12 + Columns * Rows * 3; frame++)
        {
            // Seventeen moves of a third of a metre bring the car from z = -7 to about -1.3, where
            // it stops.
            if (frame < 17)
                car.Transform.Position += new Vector3(0, 0, 10 / 30f);
            Stage.Step();
            if (frame >= 12 && frame % 3 == 0)
                pictures.Add(Graphics.Read().Resized(640, 360));
        }
        return Sheet.Of(pictures, Columns);
    }
}
