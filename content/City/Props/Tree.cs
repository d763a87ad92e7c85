namespace City.Props;

/// <summary>
/// A kind of tree, coloured from dark at the bottom to light at the top. Sizes are those of a grown tree of 7 to 9 m, whose crown is above
/// the camera.
/// </summary>
sealed record Tree(string Name, int Low, int High, float Trunk, (Vector3 Center, Vector3 Radius)[] Crown)
{
    static readonly (Vector3, Vector3)[] round =
    [
        (new(0, 5.5f, 0), new(1.9f, 1.5f, 1.9f)), (new(1.25f, 4.9f, .3f), new(1.3f, 1.1f, 1.3f)),
        (new(-1.1f, 4.85f, -.45f), new(1.35f, 1.1f, 1.3f)),
        (new(-.2f, 4.8f, 1.15f), new(1.25f, 1, 1.15f)),
    ];

    static readonly (Vector3, Vector3)[] flat =
    [
        (new(0, 5.45f, 0), new(2, .95f, 2)), (new(.95f, 5.0f, .8f), new(1.5f, .8f, 1.4f)), (new(-1, 4.95f, -.5f), new(1.5f, .8f, 1.5f)),
    ];

    static readonly (Vector3, Vector3)[] tall = [(new(0, 4.8f, 0), new(1.15f, 2.1f, 1.15f)), (new(.05f, 6.5f, 0), new(.85f, 1.6f, .85f))];

    static readonly (Vector3, Vector3)[] ball = [(new(0, 5.1f, 0), new(1.55f, 1.45f, 1.55f)), (new(.3f, 5.9f, .2f), new(1, .85f, 1))];

    static readonly (Vector3, Vector3)[] bush =
        [(new(0, .5f, 0), new(1, .75f, .8f)), (new(.8f, .35f, .2f), new(.7f, .55f, .6f)), (new(-.8f, .4f, -.1f), new(.65f, .55f, .6f))];

    internal static readonly Tree[] Street =
    [
        new("Lime", 0x447A48, 0xB2D870, 4.1f, round),
        new("Poplar", 0x407658, 0x98C884, 3.4f, tall),
        new("Acacia", 0x4C7F3C, 0xC2D866, 4.4f, flat),
        new("Hornbeam", 0x447A48, 0xA9D26E, 3.9f, ball),
        new("Pear", 0x4C7F3C, 0xB6D468, 4.0f, round),
        new("Maple", 0xC06A34, 0xFABB55, 4.0f, flat),
    ];

    internal static readonly Tree Bush = new("Bush", 0x447A48, 0xA6D070, 0, bush);

    /// <summary>
    /// Makes the mesh. The trunk continues <paramref name="root"/> metres below the ground, because the ground is lower on one side of it
    /// on slopes and in coarse levels of detail.
    /// </summary>
    internal MeshData Make(Detail detail, float root = 0.1f)
    {
        var shaper = new Shaper();
        var isWhole = detail <= Detail.Middle;
        if (Trunk > 0)
        {
            shaper.With(0x6E4B3A);
            var sides = detail == Detail.Near ? 9 : detail == Detail.Middle ? 6 : 3;
            shaper.Lathe(default, sides, (0.20f, -root), (0.15f, 0.5f), (0.12f, Trunk + 0.5f));
        }
        if (isWhole)
            return shaper.Crown(Crown, detail == Detail.Near ? 2 : 1, Low, High).ToMesh();
        var bounds = Bounds.Empty;
        foreach (var (center, radius) in Crown)
            bounds = bounds.With(Bounds.Around(center, radius * 2));
        return shaper.Crown([(bounds.Center, bounds.Size * 0.48f)], detail == Detail.Far ? 1 : 0, Low, High).ToMesh();
    }
}
