using System.Text.Json;
using Engine.Animation;

namespace City.Props;

/// <summary>
/// Makes the food, drinks and fans that people hold. They are upright, with the origin where the fingers close around them.
/// </summary>
public sealed class Drinks : IRecipe
{
    const int Sides = 12, FramesPerSecond = 30;

    /// <summary>Number of leaves of a fan.</summary>
    const int Leaves = 10;

    /// <summary>Angle in radians between two neighbouring leaves of the open fan.</summary>
    const float LeafAngle = 0.25f;

    static readonly Vector3 rim = new(0, 0.04f, 0), rivet = new(0, -0.03f, 0);

    static readonly Dictionary<string, Action<Shaper>> models = new()
        { ["Lemonade"] = DrawLemonade, ["Coffee"] = DrawCoffee, ["Ice"] = DrawCone, ["Fan"] = DrawHandle, ["Glass"] = DrawGlass,
            ["Cigarette"] = DrawCigarette };

    /// <summary>
    /// Moving parts by the model's name: how many there are, the joint around which they turn, and the distance in metres from each to the
    /// next.
    /// </summary>
    static readonly Dictionary<string, (int Count, Vector3 Joint, float Apart, Action<Shaper, int> Draw)> parts = new()
        { ["Ice"] = (3, rim, 0, DrawCream), ["Fan"] = (Leaves, rivet, 0.0012f, static (shaper, _) => DrawLeaf(shaper)) };

    /// <summary>The smoke above the end of a cigarette.</summary>
    static readonly object smoke = new
    {
        name = "Smoke", position = new[] { 0, 0.08f, 0.03f }, angles = new[] { -90, 0, 0 },
        components = new[]
        {
            new Dictionary<string, object>
            {
                ["$type"] = "Particles", ["Rate"] = 9, ["Life"] = new[] { 1.2f, 2 }, ["Speed"] = new[] { 0.05f, 0.1f }, ["Spread"] = 12,
                ["Radius"] = 0.004f, ["Lift"] = 0.08f, ["StartSize"] = 0.012f, ["EndSize"] = 0.11f, ["StartColor"] = "#E8E8E8A0",
                ["EndColor"] = "#E8E8E800",
            },
            new() { ["$type"] = "ParticleOptimization" },
        },
    };

    public void Make(IOutput output)
    {
        foreach (var (name, draw) in models)
        {
            output.AddMesh($"Items/{name}.mesh", Draw(draw));
            var (count, joint, apart, drawPart) = parts.GetValueOrDefault(name);
            for (var i = 0; i < count; i++)
                output.AddMesh($"Items/{name}{i}.mesh", Draw(shaper => drawPart(shaper, i)));
            output.AddText($"Items/{name}.prefab", JsonSerializer.Serialize(new
            {
                name,
                components = count == 0 ? [Renderer(name)]
                : new object[] { Renderer(name), new Dictionary<string, object> { ["$type"] = "LayerPlayer" } },
                children = (object[])[.. Enumerable.Range(0, count).Select(i => new
                    { name = PartName(i), position = new[] { joint.X, joint.Y, joint.Z + i * apart },
                        components = new[] { Renderer($"{name}{i}") } }), .. name == "Cigarette" ? [smoke] : Array.Empty<object>()],
            }), "template");
        }
        // With each bite, one part of the ice cream turns over into the cone, and the next one becomes visible.
        AddMove(output, "IceEaten", 3, 2.5f, static (time, part) =>
            Quaternion.CreateFromAxisAngle(Vector3.UnitX, part < 2 && time >= 0.55f + part * 0.65f ? MathF.PI : 0));
        AddMove(output, "FanOpen", Leaves, 0.35f, static (time, part) => Spread(time / 0.35f, part));
        AddMove(output, "FanClose", Leaves, 0.35f, static (time, part) => Spread(1 - time / 0.35f, part));

        static Dictionary<string, object> Renderer(string mesh) => new() { ["$type"] = "MeshRenderer", ["Mesh"] = $"Items/{mesh}.mesh" };

        static Quaternion Spread(float share, int leaf) =>
            Quaternion.CreateFromAxisAngle(Vector3.UnitZ, ((Leaves - 1) / 2f - leaf) * LeafAngle * share);
    }

    static MeshData Draw(Action<Shaper> draw)
    {
        var shaper = new Shaper();
        draw(shaper);
        return shaper.ToMesh();
    }

    static string PartName(int part) => $"Part{part}";

    /// <summary>Writes an animation of the parts. <paramref name="turn"/> returns the rotation of a part at a time in seconds.</summary>
    static void AddMove(IOutput output, string name, int count, float seconds, Func<float, int, Quaternion> turn)
    {
        var frames = (int)MathF.Round(seconds * FramesPerSecond) + 1;
        output.Add($"Items/{name}.clip", ClipFile.Kind, ClipFile.Write(new Clip
        {
            Name = name, Bones = [.. Enumerable.Range(0, count).Select(PartName)], FrameCount = frames, FramesPerSecond = FramesPerSecond,
            Rotations = [.. Enumerable.Range(0, frames * count).Select(i => turn(i / count / (float)FramesPerSecond, i % count))],
            Places = new Vector3[frames],
        }));
        output.AddText($"Items/{name}.asset",
            $$"""{ "$type": "Transition", "FadeTime": 0, "Motions": [{ "Clip": "Items/{{name}}.clip" }] }""", "data");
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

    static void DrawGlass(Shaper s)
    {
        s.With(Paints.Marigold).Lathe(default, Sides, (0.031f, -0.068f), (0.0355f, 0.03f), (0, 0.03f));
        s.With(0xDDE9EE, SurfaceKind.Glass).Lathe(default, Sides, (0, -0.08f), (0.0305f, -0.08f), (0.031f, -0.068f));
        s.Lathe(default, Sides, (0.0355f, 0.03f), (0.0375f, 0.07f));
    }

    /// <summary>Draws a cigarette between the fingers, with the glowing end away from the palm.</summary>
    static void DrawCigarette(Shaper s)
    {
        s.With(Paints.Trim).Tube(6, 0.0055f, 0.0055f, new Vector3(0, 0.02f, 0.03f), new Vector3(0, 0.075f, 0.03f));
        s.With(Paints.Marigold).Tube(6, 0.0056f, 0.0056f, new Vector3(0, -0.005f, 0.03f), new Vector3(0, 0.02f, 0.03f));
        s.With(Paints.Coral, SurfaceKind.Lamp).Tube(6, 0.0056f, 0.005f, new Vector3(0, 0.075f, 0.03f), new Vector3(0, 0.081f, 0.03f));
    }

    static void DrawCone(Shaper s) => s.With(Paints.Wood).Lathe(default, Sides, (0, -0.09f), (0.038f, 0.04f));

    /// <summary>
    /// Draws one part of the ice cream on the rim of the cone. Each part holds a smaller one, and fits into the cone when it is turned
    /// over.
    /// </summary>
    static void DrawCream(Shaper s, int part)
    {
        var (wide, high) = (1 - 0.08f * part, 1 - 0.33f * part);
        s.With(part == 1 ? Paints.Coral : Paints.Trim).Lathe(default, Sides, (0, 0), (0.034f * wide, 0), (0.036f * wide, 0.008f * high),
            (0.024f * wide, 0.022f * high), (0.027f * wide, 0.028f * high), (0.014f * wide, 0.044f * high),
            (0.016f * wide, 0.049f * high), (0, 0.075f * high));
    }

    static void DrawHandle(Shaper s) => s.With(Paints.Wood).Tube(6, 0.006f, 0.005f, new Vector3(0, -0.06f, 0), new Vector3(0, 0.02f, 0));

    /// <summary>Draws one leaf of the fan: folded paper on a rib, upright above the joint.</summary>
    static void DrawLeaf(Shaper s)
    {
        s.With(Paints.Coral).Sheet(At(-1, 0.11f), At(0, 0.11f), At(0, 0.24f), At(-1, 0.24f));
        s.With(Paints.Cream).Sheet(At(0, 0.11f), At(1, 0.11f), At(1, 0.24f), At(0, 0.24f));
        s.With(Paints.Wood).Tube(4, 0.003f, 0.002f, default, At(-1, 0.23f));

        static Vector3 At(int fold, float radius) =>
            new(radius * MathF.Sin(fold * LeafAngle / 2), radius * MathF.Cos(fold * LeafAngle / 2), fold == 0 ? 0.005f : 0);
    }
}
