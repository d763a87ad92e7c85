namespace City.Maps;

/// What stands in the world itself where the map has a mark. White, since each takes its colour from what it marks.
public sealed class Marks : IRecipe
{
    const int Sides = 24;

    public void Make(IOutput output)
    {
        Add("Mark", Paint().Lathe(new Vector3(0, 2.3f, 0), 8, (0, 0), (0.34f, 0.6f), (0, 0.85f))
            .Lathe(default, Sides, (0.8f, 0), (0.8f, 0.12f), (0.68f, 0.12f), (0.68f, 0)));
        // One metre each way: it is stretched over its area.
        Add("Area", Paint().Lathe(default, Sides, (0.5f, 0), (0.5f, 0.08f), (0.49f, 0.08f), (0.49f, 0)));
        // A hoop over the street, seen from afar, and where it stands.
        Add("Gate", Paint().Lathe(new Vector3(0, 5.5f, 0), 2 * Sides, (5, 0), (5, 0.7f), (4.8f, 0.7f), (4.8f, 0))
            .Lathe(default, 2 * Sides, (5, 0), (5, 0.06f), (4.6f, 0.06f), (4.6f, 0)));

        // Where a mission begins: two lines of lane paint that shine.
        output.AddMesh("UI/Map/Ring.mesh", new Shaper().With(0xFFB224, SurfaceKind.Lamp)
            .Lathe(default, 2 * Sides, (1.5f, 0), (1.5f, 0.05f), (1.32f, 0.05f), (1.32f, 0))
            .Lathe(default, 2 * Sides, (1.18f, 0), (1.18f, 0.03f), (1.12f, 0.03f), (1.12f, 0)).ToMesh());

        void Add(string name, Shaper shape)
        {
            output.AddMesh($"UI/Map/{name}.mesh", shape.ToMesh());
            output.AddText($"UI/Map/{name}.prefab", $$"""
                { "name": "{{name}}", "children": [{ "name": "Shape", "components": [{ "$type": "MeshRenderer", "Mesh": "UI/Map/{{name}}.mesh" }] }] }
                """, "template");
        }
    }

    static Shaper Paint() => new Shaper().With(0xFFFFFF, SurfaceKind.Lamp);
}
