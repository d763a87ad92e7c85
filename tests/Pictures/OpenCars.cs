/*
 * Pictures seven kinds of cars, each as a pair of one shut and one open, and joins the pictures
 * into a sheet. Build opens the assets and sets up ground, light and camera; Take then has Place
 * make both cars of a kind, reads the picture and removes them before the next kind.
 */
using Engine.Assets;
using PicturesTests.Walking;
using Veyra.World.Vehicles;

namespace PicturesTests;

/// <summary>The cars that players can get into, with everything shut and with everything open.</summary>
public class OpenCars : PictureTest
{
    static readonly (string Kind, string Paint)[] kinds =
        [("Saloon", "#2F6F8F"), ("Compact", "#E8573F"), ("Taxi", "#F2B632"), ("Police", "#1F2C44"), ("Sports", "#1B2333,#E9B44C"),
        ("Pickup", "#4F8A6A"), ("Van", "#FFFFFF")];

    protected override void Build()
    {
        AssetStore.Open("cars", new ContentFolder(BuildContent()));
        ShowGround(color: 0x6B6E7A);
        Graphics.Daylight = Daylight.Noon;
        LookFrom(new Vector3(0.6f, 3.2f, 9.5f), new Vector3(0, 0.35f, 0));
        Camera.FieldOfView = 30;
    }

    protected override Picture Take()
    {
        var pictures = new List<Picture>();
        foreach (var (kind, paint) in kinds)
        {
            var shut = Place(kind, paint, new Vector3(1.7f, 0, 1.2f), 28, 0);
            // At 205 degrees the open car shows the opposite end to the shut one. The Compact, at
            // 25, shows the same end.
            var open = Place(kind, paint, new Vector3(-2.2f, 0, -1), kind == "Compact" ? 25 : 205, 1);
            Stage.Run(0.4f);
            pictures.Add(Graphics.Read().Resized(640, 360));
            // The next kind stands in the same two places, so these cars must go first, but only
            // after the picture is read.
            shut.DestroyNow();
            open.DestroyNow();
        }
        return Sheet.Of(pictures, 2);
    }

    /// <summary>
    /// The share open runs from 0 for shut to 1 for fully open, and scales the angles of doors and
    /// hinged parts.
    /// </summary>
    static SceneObject Place(string kind, string paint, Vector3 place, float turn, float open)
    {
        var car = AssetStore.Default.LoadNow($"Prefab/Vehicle/{kind}.prefab").Get<Template>()!.Instantiate();
        car.Transform.SetPose(place, Angles.ToRotation(new Vector3(0, turn, 0)));
        var setup = car.Get<VehicleMonoConfigHolder>()!;
        foreach (var level in setup.BodyLods)
            foreach (var renderer in level.renderers)
            {
                // Leaves only the first level of detail visible; otherwise the levels would be
                // drawn on top of each other.
                renderer.IsEnabled = ReferenceEquals(level, setup.BodyLods[0]);
                renderer.Palette = VehiclePaint.Of(VehiclePaint.Parse(paint)).ToPalette();
            }
        foreach (var door in setup.doors)
            door.Transform.LocalRotation =
                Angles.ToRotation(new Vector3(0, (door.openDirection is CarDoor.DoorPosition.FR or CarDoor.DoorPosition.RR ? -1 : 1)
                * door.Max_Open * open, 0));
        // Needs at least two detachable parts. A hinge from -70 to 0 opens to -70, one from 0 to
        // 60 opens to 60.
        foreach (var part in setup.detachableParts[..2])
            part.Transform.LocalRotation = Angles.ToRotation(part.hinge * (part.lowest < 0 ? part.lowest : part.highest) * open);
        foreach (var plate in setup.LicensePlate)
            plate.SetPlateNumber("AB4027");
        return car;
    }
}
