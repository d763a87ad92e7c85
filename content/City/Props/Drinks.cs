namespace City.Props;

/// What people hold in their hands, upright, with its middle where the fingers close around it.
public sealed class Drinks : IRecipe
{
    const int Sides = 12;

    static readonly Dictionary<string, Action<Shaper>> models = new() { ["Lemonade"] = DrawLemonade, ["Coffee"] = DrawCoffee, ["Ice"] = DrawIce };

    public void Make(IOutput output)
    {
        foreach (var (name, draw) in models)
        {
            var shaper = new Shaper();
            draw(shaper);
            output.AddMesh($"Items/{name}.mesh", shaper.ToMesh());
            output.AddText($"Items/{name}.prefab", $$"""{ "name": "{{name}}", "components": [{ "$type": "MeshRenderer", "Mesh": "Items/{{name}}.mesh" }] }""", "template");
        }
    }

    static void DrawLemonade(Shaper s)
    {
        s.With(Paints.Marigold).Lathe(default, Sides, (0, -0.08f), (0.032f, -0.08f), (0.042f, 0.05f), (0, 0.05f));
        s.With(Paints.Trim).Lathe(default, Sides, (0.043f, 0.05f), (0.044f, 0.066f), (0, 0.066f));
        s.With(Paints.Coral).Tube(6, 0.005f, 0.005f, new Vector3(0, 0, 0), new Vector3(0.012f, 0.12f, 0), new Vector3(0.034f, 0.145f, 0));
    }

    static void DrawCoffee(Shaper s)
    {
        s.With(Paints.Cream).Lathe(default, Sides, (0, -0.075f), (0.03f, -0.075f), (0.04f, 0.055f), (0, 0.055f));
        s.With(Paints.Wood).Lathe(default, Sides, (0.0345f, -0.035f), (0.0395f, 0.025f));
        s.With(Paints.Metal).Lathe(default, Sides, (0.043f, 0.052f), (0.042f, 0.064f), (0.034f, 0.074f), (0, 0.074f));
    }

    static void DrawIce(Shaper s)
    {
        s.With(Paints.Wood).Lathe(default, Sides, (0, -0.09f), (0.034f, 0.04f));
        s.With(Paints.Trim).Lathe(default, Sides, (0.03f, 0.03f), (0.042f, 0.05f), (0.036f, 0.08f), (0.02f, 0.1f), (0, 0.106f));
        s.With(Paints.Coral).Lathe(new Vector3(0, 0.1f, 0), 8, (0.006f, 0), (0.012f, 0.01f), (0.006f, 0.02f), (0, 0.022f));
    }
}
