/*
 * Sets out vans, lorries, two-wheelers, craft and a tram on asphalt for a single picture. Build
 * chooses the view and hands each mesh to Place, which shows it, colours it and turns it.
 */
using City.MeshKit;
using City.Vehicles;

namespace PicturesTests;

/// <summary>All vehicles that aren't cars.</summary>
public class Fleet : PictureTest
{
    protected override void Build()
    {
        ShowGround(color: Paints.Asphalt);
        LookFrom(new Vector3(4, 9, 25), new Vector3(1, 0.6f, 0));
        Camera.FieldOfView = 38;
        Place(CoachModel.MakeVan(Detail.Near), new Vector3(-8, 0, 7), 35);
        Place(CoachModel.MakeLorry(Detail.Near), new Vector3(-11, 0, -1), 30);
        Place(CoachModel.MakeBus(Detail.Near), new Vector3(-1, 0, -1), 55);
        // The tram's halves are separate meshes. This is the heading of 75 degrees, about (0.97,
        // 0, 0.26), times TramMiddle: one half moves forwards by it and the other back, so the
        // tram is centred on (-2, 0, -9). Both need the same turn of 75.
        var along = new Vector3(MathF.Sin(75 * Angles.ToRadians), 0, MathF.Cos(75 * Angles.ToRadians)) * CoachShape.TramMiddle;
        Place(CoachModel.MakeTram(Detail.Near, isRear: false), new Vector3(-2, 0, -9) + along, 75);
        Place(CoachModel.MakeTram(Detail.Near, isRear: true), new Vector3(-2, 0, -9) - along, 75);
        Place(TwoWheelers.Scooter.Make(Detail.Near), new Vector3(-3.6f, 0, 10), 40, 0x8FD0B4);
        Place(TwoWheelers.Motorbike.Make(Detail.Near), new Vector3(-0.8f, 0, 10), 40, 0xE8573F);
        Place(TwoWheelers.Bicycle.Make(Detail.Near), new Vector3(1.9f, 0, 10), 40, 0x3F8F8C);
        Place(Craft.Boat.Make(Detail.Near), new Vector3(6.2f, 0.35f, 7), 60, 0x3F8F8C);
        Place(Craft.Plane.Make(Detail.Near), new Vector3(12, 0, 0), 30);
        Place(Craft.Helicopter.Make(Detail.Near), new Vector3(14, 0, -9), 40);
    }

    /// <summary>
    /// The turn is in degrees about the upright axis. The palette gets a single colour, white if
    /// none is given.
    /// </summary>
    static void Place(MeshData mesh, Vector3 place, float turn, int color = 0xFFFFFF)
    {
        var shown = Show(mesh, place);
        shown.Palette = [Color32.Rgb(color)];
        shown.Transform.Turn(0, turn, 0);
    }
}
