/*
 * Draws each listed part into a mesh and writes a template that shows it. The name in the list
 * links the two, as it forms both file paths and the name of the node. SlotOf makes the matching
 * place on a car, tied to a part type by a string.
 */
namespace City.Vehicles;

/// <summary>Draws the visible parts that a garage fits to a car. Slot 1 is the paint of the car.</summary>
static class FittedModels
{
    static readonly (string Name, Action<Shaper> Draw)[] all = [("Spoiler", DrawSpoiler), ("Surfboards", DrawSurfboards)];

    static Color32 Paint => new(255, 255, 255);

    internal static void Write(IOutput output)
    {
        foreach (var (name, draw) in all)
        {
            // A fresh shaper for each part, so that no colour, slot or shape carries over.
            var shaper = new Shaper();
            draw(shaper);
            output.AddMesh($"City/Vehicles/{name}.mesh", Occlusion.Bake(shaper.ToMesh(), reach: 0.1f));
            output.AddText($"Prefab/Vehicle/Parts/{name}.prefab",
                new Node(name) { Layer = "NpcCar" }.With("MeshRenderer", ("Mesh", $"City/Vehicles/{name}.mesh")).Write(), "template");
        }
    }

    /// <summary>Returns the object at which a car shows fitted parts of a type.</summary>
    internal static Node SlotOf(string type, Vector3 place) => new Node($"Slot{type}", place)
        .With("VehicleAppendixSlot", ("VehicleAppendixType", type));

    static void DrawSpoiler(Shaper s)
    {
        const float wide = 1.46f, high = 0.2f;
        // Sets the paint for the whole spoiler; the boxes below don't choose another.
        s.With(Paint, SurfaceKind.Paint, slot: 1).Box(new(0, high, 0), new(wide, 0.035f, 0.26f), 0.012f);
        // The end plates sit at 1.46 / 2 + 0.01 = 0.74 to each side. The supports run from 0 up to
        // the middle of the wing.
        foreach (var side in new[] { -1, 1 })
            s.Box(new(side * (wide / 2 + 0.01f), high + 0.02f, 0), new(0.025f, 0.13f, 0.3f), 0.008f)
                .Box(new(side * 0.46f, high / 2, 0.01f), new(0.04f, high, 0.13f));
    }

    /// <summary>Draws two bars across the roof with surfboards on them.</summary>
    static void DrawSurfboards(Shaper s)
    {
        // Half the length of a board, as the outline runs from -1.12 to 1.12.
        const float length = 1.12f;
        foreach (var bar in new[] { -0.36f, 0.36f })
        {
            s.With(0x23272E, SurfaceKind.Metal).Box(new(0, 0.07f, bar), new(1.16f, 0.03f, 0.05f), 0.008f);
            foreach (var side in new[] { -1, 1 })
                s.Box(new(side * 0.54f, 0.03f, bar), new(0.05f, 0.1f, 0.06f));
        }
        // At 0.27 from the middle and 0.24 to each side, the boards leave a gap of 0.06.
        foreach (var (x, color, stripe) in new[] { (-0.27f, Paints.Marigold, Paints.Coral), (0.27f, 0xF3EFE4, Paints.Teal) })
        {
            Board(s.With(color), x, 0.12f, 0.24f, length, 0.05f);
            Board(s.With(stripe), x, 0.15f, 0.05f, length * 0.96f, 0.012f);
        }
    }

    /// <summary>Draws a surfboard, which is pointed in front and rounder behind.</summary>
    static void Board(Shaper s, float x, float y, float half, float length, float thick)
    {
        const int points = 9;
        // One side from tail to nose. With a half width of 0.24 it is about 0.08 at the tail and
        // 0.02 at the nose.
        var side = Enumerable.Range(0, points).Select(i =>
        {
            var share = i / (points - 1f);
            return new Vector2(half * MathF.Pow(MathF.Sin(MathF.PI * (0.05f + 0.92f * share)), 0.6f + 0.4f * share),
                (share * 2 - 1) * length);
        }).ToArray();
        // Lays the outline flat, so that its y runs along the car.
        s.Place = Matrix4x4.CreateRotationX(MathF.PI / 2) * Matrix4x4.CreateTranslation(x, y, 0);
        s.Slab([.. side, .. side.Reverse().Select(static point => point with { X = -point.X })], thick, thick / 4);
        s.Place = Matrix4x4.Identity;
    }
}
