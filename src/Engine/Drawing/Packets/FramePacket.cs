namespace Engine.Drawing;

/// <summary>Everything that one frame shows, copied from the scene. Drawers read nothing else.</summary>
public sealed partial class FramePacket
{
    internal readonly List<View> Views = [];
    internal readonly List<DrawCall> Draws = [];
    internal readonly List<Instance> Instances = [];
    internal readonly List<Color32> Colors = [];
    internal readonly List<BoneMatrix> Bones = [];

    /// <summary>Vertices of quads, four per quad.</summary>
    internal readonly List<Vertex> Quads = [];

    internal readonly List<MaterialUse> Materials = [];
    internal readonly List<(int Property, Vector4 Value)> Vectors = [];
    internal readonly List<(int Property, Texture Texture)> Textures = [];
    internal readonly List<LampLight> Lamps = [];
    internal readonly List<LampTile> LampTiles = new(LampShadows.Most);
    internal readonly List<PassUse> Passes = [];
    internal readonly ShadowWork Shadow = new();

    /// <summary>Reflections: the indices of two cube maps, the share of the second, and the strength of both over the sky.</summary>
    internal Vector4 Probes;

    /// <summary>
    /// Index of the quarter of a cube map's side that the first view draws, counted over all cube maps. Below 0 for none.
    /// </summary>
    internal int ProbeQuarter;

    /// <summary>The quality preset that the player chose. <see cref="Quality"/> changes towards it over some frames.</summary>
    internal Quality ComingQuality = Quality.Low;

    internal readonly RippleWork Ripples = new();

    internal readonly List<CrispTile> Crisp = new(CrispShadows.Most);

    /// <summary>Materials whose shaders will soon be needed.</summary>
    internal readonly List<Material> Prepared = [];

    internal Texture? FromAbove;

    internal BakedPoses? Poses;

    /// <summary>The combination of all active looks.</summary>
    internal PictureLook Look = new();

    /// <summary>Distances in metres of the near and far plane of the window's camera.</summary>
    internal Vector2 Depths;

    /// <summary>Scale (X, Y) and offset (Z, W) from world x and z to the texture of lamp light, from -1 to 1.</summary>
    internal Vector4 LampArea;

    internal TextureWrites Writes = new();

    public Vector2 ScreenSize { get; internal set; }

    public Quality Quality { get; internal set; } = Quality.Medium;

    /// <summary>
    /// Returns the meshes that this frame draws, those with the most triangles first. Copies in shadow maps count as well.
    /// </summary>
    internal List<MeshUse> Weigh()
    {
        var uses = new Dictionary<Mesh, MeshUse>();
        foreach (var draw in Draws)
            if (draw.Mesh is { } mesh)
            {
                var known = uses.GetValueOrDefault(mesh, new MeshUse(mesh, 0, 0));
                uses[mesh] = known with
                {
                    Copies = known.Copies + (draw.Part == 0 ? draw.InstanceCount : 0),
                    Triangles = known.Triangles + mesh.Data.Parts[draw.Part].IndexCount / 3 * draw.InstanceCount,
                };
            }
        return [.. uses.Values.OrderByDescending(static use => use.Triangles)];
    }

    internal void Clear()
    {
        frame = ++frames;
        Views.Clear();
        Draws.Clear();
        Instances.Clear();
        Colors.Clear();
        for (var slot = 1; slot <= 15; slot++)
            Colors.Add(new Color32(255, 255, 255));
        Bones.Clear();
        Quads.Clear();
        Lamps.Clear();
        Passes.Clear();
        Prepared.Clear();
        Materials.Clear();
        Vectors.Clear();
        Textures.Clear();
        Shadow.Clear();
        Crisp.Clear();
        LampTiles.Clear();
    }

    internal ValueRange Copy(PropertyValues values)
    {
        if (values.IsEmpty)
            return default;
        var range = new ValueRange(Vectors.Count, values.Vectors.Count, Textures.Count, values.Textures.Count);
        Vectors.AddRange(values.Vectors);
        Textures.AddRange(values.Textures);
        return range;
    }
}
