namespace City.Maps;

/// <summary>
/// Makes the meshes of map marks that stand in the world. They are white, because each takes the colour of the thing that it marks.
/// </summary>
public sealed class Marks : IRecipe
{
    const int Sides = 24;

    public void Make(IOutput output)
    {
        Add("Mark", Paint().Lathe(new Vector3(0, 2.3f, 0), 8, (0, 0), (0.34f, 0.6f), (0, 0.85f))
            .Lathe(default, Sides, (0.8f, 0), (0.8f, 0.04f), (0.73f, 0.04f), (0.73f, 0)));
        // The mark of an area has a diameter of one metre; the game stretches it over the area.
        Add("Area", Paint().Lathe(default, Sides, (0.5f, 0), (0.5f, 0.08f), (0.49f, 0.08f), (0.49f, 0)));
        // The gate of a race: a hoop over the street that is visible from afar, with an arrow in the direction of the next one.
        AddGate("Gate", new(0, 8.4f, 0), Vector3.UnitZ);
        AddGate("GateAhead", new(0, 10.4f, 0), Vector3.UnitY);
        var finish = Hoop(Paint());
        for (var square = 0; square < Sides; square++)
            for (var row = 0; row < 2; row++)
            {
                var (sin, cos) = MathF.SinCos(MathF.Tau * square / Sides);
                var (next, onwards) = MathF.SinCos(MathF.Tau * (square + 1) / Sides);
                var (low, high) = (Vector3.UnitY * (6.2f + row), Vector3.UnitY * (7.2f + row));
                finish.With((square + row) % 2 == 0 ? 0xFFFFFF : 0x20242C, SurfaceKind.Lamp)
                    .Sheet(new Vector3(sin, 0, cos) * 5 + low, new Vector3(sin, 0, cos) * 5 + high,
                        new Vector3(next, 0, onwards) * 5 + high, new Vector3(next, 0, onwards) * 5 + low);
            }
        Add("Finish", finish);

        // The ring in which a mission begins: two glowing lines on the ground.
        output.AddMesh("UI/Map/Ring.mesh", new Shaper().With(0xFFB224, SurfaceKind.Lamp)
            .Lathe(default, 2 * Sides, (1.5f, 0), (1.5f, 0.05f), (1.32f, 0.05f), (1.32f, 0))
            .Lathe(default, 2 * Sides, (1.18f, 0), (1.18f, 0.03f), (1.12f, 0.03f), (1.12f, 0)).ToMesh());

        void AddGate(string name, Vector3 middle, Vector3 way) => Add(name, Hoop(Paint())
            .Tube(12, 0.6f, 0.6f, middle - way * 3.4f, middle + way * 0.8f)
            .Tube(12, 0, 1.7f, middle + way * 0.7f, middle + way * 0.8f).Tube(12, 1.7f, 0, middle + way * 0.8f, middle + way * 3.4f));

        void Add(string name, Shaper shape)
        {
            output.AddMesh($"UI/Map/{name}.mesh", shape.ToMesh());
            output.AddText($"UI/Map/{name}.prefab", $$"""{ "name": "{{name}}", "children": [{ "name": "Shape","""
                + $$""" "components": [{ "$type": "MeshRenderer", "Mesh": "UI/Map/{{name}}.mesh" }] }] }""", "template");
        }
    }

    static Shaper Hoop(Shaper shape) => shape.Lathe(new Vector3(0, 5.5f, 0), 2 * Sides, (5, 0), (5, 0.7f), (4.8f, 0.7f), (4.8f, 0))
        .Lathe(default, 2 * Sides, (5, 0), (5, 0.06f), (4.6f, 0.06f), (4.6f, 0));

    static Shaper Paint() => new Shaper().With(0xFFFFFF, SurfaceKind.Lamp);
}
