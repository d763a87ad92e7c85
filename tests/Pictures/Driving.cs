/*
 * Draws 48 cars in three lanes and sixteen rows. Build loads the catalogue and hooks Drive to the
 * camera, and Drive fills the list anew at each rendering. Everything about a car follows from its
 * index, so the picture can be repeated.
 */
using CitySim.Traffic;
using Engine.Assets;

namespace PicturesTests;

/// <summary>Driving cars from near to far: turned wheels, brake lights on and off, and a soft shadow below each car.</summary>
public class Driving : PictureTest
{
    static readonly int[] paints = [0xE8573F, 0x2F6F8F, 0xF2B632, 0x4F8A6A];

    DrawnCars cars = null!;

    protected override void Build()
    {
        var catalogue = AssetStore.Open("city", new ContentFolder(BuildContent())).LoadNow(CarCatalogue.Path);
        cars = new DrawnCars(catalogue.Get<CarCatalogue>()!);
        ShowGround(size: 200, color: 0x6B6E7A);
        LookFrom(new Vector3(-7.5f, 2.6f, -6), new Vector3(0.5f, 0.2f, 4));
        Camera.FieldOfView = 50;
        Camera.BeginRendering += Drive;
    }

    void Drive(Camera camera)
    {
        // Without this the cars of earlier renderings would pile up.
        cars.Clear();
        for (var i = 0; i < 48; i++)
        {
            var lane = i % 3;
            var comes = lane == 0;
            // Car 4 is in lane 1 and row 1: model 21 % 8 = 5, at x = 0.4 and z = 7.5.
            cars.Add((i * 5 + lane) % 8, new Vector3(lane * 3.4f - 3, 0, i / 3 * 9 - lane * 2.5f + 1),
                Quaternion.CreateFromYawPitchRoll(comes ? MathF.PI - 0.1f : 0, 0, 0),
                new CarLook(Color32.Rgb(paints[i % 4]), comes ? -0.4f : 0, i) { Brakes = i % 2 == 0,
                    Blinker = comes ? BlinkerState.Right : BlinkerState.None, Seed = 3 });
        }
    }
}
