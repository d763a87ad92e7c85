/*
 * Renders single models of the city twice, a second and a half apart, and compares the pixels to
 * find which of them the wind moves. The test picks the meshes, and Moves sets up a stage for each
 * and gives the verdict.
 */
using City;
using City.Houses;
using City.MeshKit;
using Xunit;

namespace PicturesTests;

public class WindTests
{
    /// <summary>The wind is visible within a second and a half, and buildings stand still.</summary>
    [Fact]
    public void Wind_only_moves_light_things()
    {
        var plan = CityPlan.Make(1024);
        var models = Models.MakeThings(plan).ToDictionary(static model => model.Name, static model => model.Levels[0].Mesh);
        // Takes the first shop higher than 9 that has a matte vertex with Extra above 0. Moves
        // tells a house by the same height of 9, so the two numbers must change together.
        var shop = plan.Houses.Where(static house => house.Design.Style.HasShop)
            .Select(static house => HouseModel.Make(house.Design, Detail.Near)).First(static mesh => mesh.Bounds.Size.Y > 9
                && mesh.Vertices.Any(static vertex => vertex.Surface is { Kind: SurfaceKind.Matte, Extra: > 0 }));
        // Where keeps the order of the candidates, so the expected names stand in that order too.
        // Bench, Lamp and Bin are tried as well and must stand still.
        Assert.Equal(
            ["Lime", "Maple", "Flags", "Cafe", "Stall", "Boat", "Planter", "shop"],
            new[] { "Lime", "Maple", "Flags", "Cafe", "Stall", "Boat", "Bench", "Lamp", "Bin", "Planter",
                "shop" }.Where(name => Moves(name == "shop" ? shop : models[name])));
    }

    static bool Moves(MeshData mesh)
    {
        Stage.Open(640, 360);
        var camera = new SceneObject("Camera") { Tag = "MainCamera" }.Add<Camera>();
        var bounds = mesh.Bounds;
        // Only the awning of a house moves, so the camera looks at that.
        var isHouse = bounds.Size.Y > 9;
        camera.Transform.Position = isHouse ? new Vector3(0, 3, 5) : bounds.Center
            + Vector3.Normalize(new Vector3(0.5f, 0.2f, 1)) * bounds.Size.Length() * 0.9f;
        camera.Transform.LookAt(isHouse ? new Vector3(0, 3, 0) : bounds.Center);
        var renderer = new SceneObject("shown").Add<MeshRenderer>();
        renderer.Mesh = new Mesh(mesh);
        renderer.Material = Material.Standard;
        Stage.Run(0.2f);
        var before = Graphics.Read().Pixels;
        Stage.Run(1.5f);
        var after = Graphics.Read().Pixels;
        var changed = 0;
        // Each pixel takes four bytes, of which the first two are compared. A step from 100 to 121
        // counts, one from 100 to 120 doesn't, and more than 60 of the 230,400 pixels must differ.
        for (var i = 0; i < after.Length; i += 4)
            if (Math.Abs(after[i] - before[i]) > 20 || Math.Abs(after[i + 1] - before[i + 1]) > 20)
                changed++;
        return changed > 60;
    }
}
