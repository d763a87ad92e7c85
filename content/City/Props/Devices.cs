/*
 * Builds a mesh and a prefab for a phone and a pad. Make gives the proportions of each screen and
 * a callback for its keys; Add draws the body around the screen, lets the callback add the keys,
 * and writes both files. The prefab refers to the mesh by its path, so both must use the same one.
 */
namespace City.Props;

/// <summary>
/// Makes the devices that people hold, such as the phone. Each screen is 1 m high and lies in the plane of its object, facing -z; the game
/// shows its picture there.
/// </summary>
public sealed class Devices : IRecipe
{
    const float Thick = 0.07f, Round = 0.075f;

    public void Make(IOutput output)
    {
        Add(output, "Phone", width: 512 / 944f, edge: 0.022f, static (shaper, half) =>
        {
            shaper.With(0x8A97A3, SurfaceKind.Metal).Box(new Vector3(half.X, 0.2f, Thick / 2), new Vector3(0.02f, 0.14f, 0.03f), 0.006f);
            shaper.Box(new Vector3(-half.X, 0.24f, Thick / 2), new Vector3(0.02f, 0.09f, 0.03f), 0.006f);
            shaper.Box(new Vector3(-half.X, 0.13f, Thick / 2), new Vector3(0.02f, 0.09f, 0.03f), 0.006f);
        });
        Add(output, "Pad", width: 1280 / 800f, edge: 0.035f, static (shaper, half) =>
            shaper.With(0x8A97A3, SurfaceKind.Metal).Box(new Vector3(0.5f, half.Y, Thick / 2), new Vector3(0.14f, 0.02f, 0.03f), 0.006f));
    }

    static void Add(IOutput output, string name, float width, float edge, Action<Shaper, Vector2> drawKeys)
    {
        // The screen is 1 high and the edge is added on both sides: the pad becomes 1.6 + 0.07 =
        // 1.67 wide and 1.07 high.
        var size = new Vector2(width + 2 * edge, 1 + 2 * edge);
        var shaper = new Shaper();
        var (x, y) = (size.X / 2, size.Y / 2);
        // Moves the body towards +z, so that its front lies 0.002 behind the plane of the screen
        // and doesn't coincide with the picture.
        shaper.Place = Matrix4x4.CreateTranslation(0, 0, Thick / 2 + 0.002f);
        shaper.With(0x1D2632, SurfaceKind.Paint)
            .Slab(Polygon.Round([new(-x, -y), new(x, -y), new(x, y), new(-x, y)], Round, steps: 6), Thick,
            chamfer: 0.012f);
        // The keys already contain their own depth of Thick / 2, so the shift must be undone
        // before they are drawn.
        shaper.Place = Matrix4x4.Identity;
        drawKeys(shaper, size / 2);
        var mesh = $"UI/Prefab/{name}.mesh";
        output.AddMesh(mesh, shaper.ToMesh());
        output.AddText($"UI/Prefab/{name}.prefab", new Vehicles.Node(name) { Layer = "UI" }
            .Hold(new Vehicles.Node("Body") { Layer = "UI" }.With("MeshRenderer", ("Mesh", mesh))
                .Hold(new Vehicles.Node("SCREEN") { Layer = "UI" })).Write(), "template");
    }
}
