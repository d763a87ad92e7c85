namespace Engine.Drawing;

/// All that one frame shows, copied out of the scene. Drawing reads nothing else.
public sealed partial class FramePacket
{
    internal readonly List<View> Views = [];
    internal readonly List<DrawCall> Draws = [];
    internal readonly List<Instance> Instances = [];
    internal readonly List<Color32> Colors = [];
    internal readonly List<BoneMatrix> Bones = [];

    /// Corners of quads, four each.
    internal readonly List<Vertex> Quads = [];

    internal readonly List<MaterialUse> Materials = [];
    internal readonly List<(int Property, Vector4 Value)> Vectors = [];
    internal readonly List<(int Property, Texture Texture)> Textures = [];
    internal readonly List<LampLight> Lamps = [];
    internal readonly List<LampTile> LampTiles = new(LampShadows.Most);
    internal readonly List<PassUse> Passes = [];
    internal readonly ShadowWork Shadow = new();

    /// The two cubes that surfaces mirror, the share of the second, and of both over the sky.
    internal Vector4 Probes;

    /// The quarter of a cube's side that the first view draws, of all cubes together; below 0 when it draws none.
    internal int ProbeQuarter;

    /// The one towards which the quality of the frames changes.
    internal Quality ComingQuality = Quality.Low;

    internal readonly RippleWork Ripples = new();

    internal readonly List<CrispTile> Crisp = new(CrispShadows.Most);

    /// Materials whose shaders will soon be needed.
    internal readonly List<Material> Prepared = [];

    internal Texture? FromAbove;

    internal BakedPoses? Poses;

    /// All looks of the picture together.
    internal PictureLook Look = new();

    /// Where the window's camera begins to see, and where it ends, in metres.
    internal Vector2 Depths;

    /// From x and z to the picture of lamp light: scale, then offset; places run from -1 to 1.
    internal Vector4 LampArea;

    internal TextureWrites Writes = new();

    public Vector2 ScreenSize { get; internal set; }

    public Quality Quality { get; internal set; } = Quality.Medium;

    /// Which meshes this frame draws, the one with the most triangles first. Copies in shadows count, too.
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
