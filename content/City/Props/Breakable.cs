namespace City.Props;

/// <summary>
/// A thing that breaks when a vehicle hits it. <c>Mass</c> is that of the broken piece in kilogrammes, <c>Solids</c> are its colliders, and
/// <c>Foot</c> draws the part that stays in the ground.
/// </summary>
sealed record Breakable(Prop Whole, float Mass, Action<Shaper>? Foot, params Solid[] Solids)
{
    internal static readonly Breakable[] All =
    [
        new(Furniture.Lamp, 80, DrawPlate, Bar(0, 5.3f, 0, 0.07f), Block(new(0, 5.42f, 0.55f), new(0.1f, 0.12f, 0.9f)),
            Block(new(0, 5.3f, 1.25f), new(0.6f, 0.34f, 0.6f))) { Light = new(0, 5.15f, 1.25f) },
        new(Furniture.TrafficLight, 130, DrawPlate, Bar(0, 6.1f, 0, 0.08f), Block(new(2.3f, 6.05f, 0), new(4.6f, 0.1f, 0.1f)),
            Block(Furniture.SignalHeads[0] + new Vector3(0, 0, 0.14f), new(0.46f, 1.3f, 0.24f)),
            Block(Furniture.SignalHeads[1] + new Vector3(0, 0, 0.14f), new(0.46f, 1.3f, 0.24f))) { HasSignals = true },
        new(Furniture.WalkLight, 45, DrawPlate, Bar(0, 2.7f, 0, 0.06f),
            Block(Furniture.WalkerLamp + new Vector3(0, -Furniture.WalkerStep / 2, 0.1f), new(0.32f, 0.62f, 0.18f))) { HasSignals = true },
        new(Furniture.Hydrant, 45, DrawPipe, Solid.Post(0.16f, 0.74f)) { Effect = "Effects/Hydrant.prefab" },
        new(Furniture.Bin, 20, DrawPost, Solid.Post(0.33f, 0.96f)) { Sound = "Thing_Falls_Hollow" },
        new(Furniture.Planter, 170, DrawSoil, Block(new(0, 0.28f, 0), new(1.5f, 0.56f, 0.7f)), Block(new(0, 0.75f, 0), new(1, 0.4f, 0.4f)))
            { Sound = "Thing_Falls_Dull" },
        new(Furniture.Bench, 60, null, Block(new(0, 0.24f, -0.1f), new(1.9f, 0.48f, 0.5f)),
            Block(new(0, 0.7f, -0.32f), new(1.9f, 0.44f, 0.1f)))
            { Sound = "Thing_Falls_Dull" },
        new(Furniture.Bollard, 25, DrawPlate, Solid.Post(0.09f, 0.9f)),
    ];

    /// <summary>Place of the object's light relative to its foot; null if it has none.</summary>
    internal Vector3? Light { get; private init; }

    internal bool HasSignals { get; private init; }

    /// <summary>Address of the effect that comes out of the foot of the broken thing, such as a jet of water; null for none.</summary>
    internal string? Effect { get; private init; }

    internal string Sound { get; private init; } = "Thing_Falls_Metal";

    /// <summary>Makes the mesh of the broken piece. Poles are bent above their foot, and lamps are dark.</summary>
    internal MeshData MakePiece(Detail detail)
    {
        const float knee = 0.8f;
        var lean = Whole.Make(detail).Bounds.Size.Y > 3 ? Matrix4x4.CreateRotationX(5 * Angles.ToRadians, new Vector3(0, knee, 0))
            : Matrix4x4.Identity;
        var mesh = Whole.Make(detail);
        foreach (ref var vertex in mesh.Vertices.AsSpan())
        {
            if (vertex.Position.Y > knee)
                vertex = vertex with
                {
                    Position = Vector3.Transform(vertex.Position, lean), Normal = Vector3.TransformNormal(vertex.Normal, lean),
                };
            if (vertex.Surface.Kind == SurfaceKind.Lamp)
                vertex = vertex with { Color = Color32.Rgb(0x5B5F66), Surface = new Surface(SurfaceKind.Glass) };
        }
        return mesh;
    }

    internal MeshData? MakeFoot()
    {
        if (Foot == null)
            return null;
        var shaper = new Shaper();
        Foot(shaper);
        return shaper.ToMesh();
    }

    static Solid Bar(float from, float to, float aside, float radius) =>
        Block(new Vector3(aside, (from + to) / 2, 0), new Vector3(radius * 2, to - from, radius * 2));

    static Solid Block(Vector3 center, Vector3 size) => new(center, size);

    /// <summary>Draws the base plate of a pole, with bolts and a torn cable.</summary>
    static void DrawPlate(Shaper s)
    {
        s.With(0x6E6A66).Lathe(default, 8, (0.21f, 0), (0.2f, 0.025f), (0, 0.025f));
        s.With(Paints.Metal);
        for (var i = 0; i < 4; i++)
        {
            var (sin, cos) = MathF.SinCos((i + 0.5f) * MathF.PI / 2);
            s.Lathe(new Vector3(sin * 0.15f, 0.02f, cos * 0.15f), 5, (0.016f, 0), (0.016f, 0.06f), (0, 0.065f));
        }
        s.With(0x2A2D33).Tube(4, 0.014f, 0.012f, new Vector3(0, 0, 0), new Vector3(0.02f, 0.12f, 0.02f), new Vector3(0.09f, 0.17f, 0.05f));
        s.With(0xB5533C).Tube(4, 0.01f, 0.008f, new Vector3(0.01f, 0, 0.02f),
            new Vector3(-0.04f, 0.1f, 0.03f), new Vector3(-0.08f, 0.12f, 0.08f));
    }

    static void DrawPipe(Shaper s) => s.With(Paints.Coral).Lathe(default, 10, (0.2f, 0), (0.2f, 0.05f), (0.1f, 0.06f)).With(0x3A3D44)
        .Lathe(default, 10, (0.1f, 0.06f), (0.09f, 0.11f), (0.07f, 0.11f), (0.07f, 0.03f), (0, 0.03f));

    static void DrawPost(Shaper s) =>
        s.With(Paints.Metal).Lathe(default, 6, (0.2f, 0), (0.2f, 0.02f), (0.03f, 0.03f), (0.025f, 0.16f), (0, 0.15f));

    static void DrawSoil(Shaper s)
    {
        s.With(0x4E3B2C).Lathe(default, 9, (0.62f, 0), (0.45f, 0.05f), (0.2f, 0.11f), (0, 0.12f));
        s.With(0xCDBBA0).Box(new Vector3(0.5f, 0.05f, 0.2f), new Vector3(0.24f, 0.09f, 0.1f)).Box(new Vector3(-0.35f, 0.05f, -0.3f),
            new Vector3(0.16f, 0.1f, 0.12f));
    }
}
