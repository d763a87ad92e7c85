/*
 * Sets out the car shapes in rows of three at near detail, and the first shape once more at each
 * level of detail. Place makes the mesh, prints its number of triangles and paints the car through
 * its palette.
 */
using City.MeshKit;
using City.Vehicles;

namespace PicturesTests;

/// <summary>All cars from near, and one of them at each level of detail.</summary>
public class CarKinds : PictureTest
{
    protected override void Build()
    {
        ShowGround(color: Paints.Asphalt);
        LookFrom(new Vector3(-1, 4.5f, 12.5f), new Vector3(-0.3f, 0.4f, 0));
        Camera.FieldOfView = 36;
        int[] colors = [0x2F6F8F, 0xF2B632, 0x1F2C44, 0xE8573F, 0xF2B632, 0x4F8A6A];
        // Shape 4 is in column 1 of row 1, at x = -0.2 and z = 4.6. Each shape needs an entry in
        // colors, which has six.
        for (var i = 0; i < CarShape.All.Length; i++)
            Place(CarShape.All[i], Detail.Near, new Vector3(i % 3 * 3.8f - 4, 0, i / 3 * 4.6f), i < 3 ? 25 : 30, colors[i]);
        for (var detail = Detail.Near; detail <= Detail.Far; detail++)
            Place(CarShape.All[0], detail, new Vector3((int)detail * 3.4f - 4, 0, -5), 150, colors[0]);
    }

    static void Place(CarShape shape, Detail detail, Vector3 place, float turn, int color)
    {
        var mesh = CarModel.Make(shape, detail);
        Console.WriteLine($"{shape.Name} {detail}: {mesh.Indices.Length / 3} triangles");
        var car = Show(mesh, place);
        car.Palette = [Color32.Rgb(color)];
        car.Transform.Turn(0, turn, 0);
    }
}
