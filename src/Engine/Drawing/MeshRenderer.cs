namespace Engine.Drawing;

/// Shows a mesh at the place of its object.
public sealed class MeshRenderer : Component
{
    static readonly Material[] standard = [Material.Standard];

    internal static readonly List<MeshRenderer> Running = [];

    static uint lastSeed;

    int index = -1;
    int earlierMap, latestMap;
    uint measuredVersion;
    Bounds measuredFor = Bounds.Empty;
    Bounds worldBounds;

    public Mesh? Mesh { get; set; }

    /// One for each part of the mesh; the last one serves all parts that have none.
    public Material[] Materials { get; set; } = standard;

    public Material Material
    {
        get => Materials[0];
        set => Materials = [value];
    }

    /// The colours of slots 1 to 15.
    public Color32[] Palette { get; set; } = [];

    /// Values that hold for this renderer alone. It is then drawn by itself.
    public PropertyValues? Values { get; set; }

    /// While it is set, an outline is drawn around the mesh: its values are those of Outline.glsl.
    public PropertyValues? Outline { get; set; }

    public ShadowMode Shadows { get; set; }

    /// Set by those who know it from larger things: cameras then pass it over. Its shadow stays.
    public bool IsOutOfSight { get; set; }

    /// For skinned meshes: the object of each bone.
    public Transform[] Bones { get; set; } = [];

    /// For skinned meshes without such objects: from the mesh at rest to this object's space, for each bone.
    public Matrix4x4[] Pose { get; set; } = [];

    public bool IsSkinned => Bones.Length > 0 || Pose.Length > 0;

    /// The box around it in the world. Poses are allowed for by a margin of a quarter.
    public Bounds WorldBounds
    {
        get
        {
            var own = Mesh?.Data.Bounds ?? Bounds.Empty;
            if (measuredVersion == Transform.Version + 1 && own == measuredFor)
                return worldBounds;
            if (measuredVersion != 0)
                LastMoved = Time.Frame;
            measuredVersion = Transform.Version + 1;
            measuredFor = own;
            return worldBounds = (IsSkinned ? Bounds.Around(own.Center, own.Size * 1.5f) : own).Transformed(Transform.World);
        }
    }

    /// The frame in which it was last seen to have moved. What has just come counts as resting.
    internal int LastMoved { get; private set; } = int.MinValue;

    /// Grows when something goes away that a shadow map still shows.
    internal static int StillRemoved { get; private set; }

    /// Lets shaders vary what is alike. The same in each run.
    internal uint Seed { get; } = ++lastSeed;

    internal Instance Packed;

    internal int PackedFrame;

    internal LevelGroup? Levels;

    internal PerObjShadowRenderingController? ShadowOwner;

    internal int Level;

    internal Material MaterialOf(int part) => Materials[Math.Min(part, Materials.Length - 1)];

    /// Remembered for two maps: the finished one and the one that is being drawn.
    internal void EnterShadowMap(int map)
    {
        earlierMap = latestMap;
        latestMap = map;
    }

    internal bool IsInShadowMap(int map) => latestMap == map || earlierMap == map;

    protected override void OnEnable()
    {
        index = Running.Count;
        Running.Add(this);
    }

    protected override void OnDisable()
    {
        var last = Running[^1];
        Running[index] = last;
        last.index = index;
        Running.RemoveAt(Running.Count - 1);
        if (latestMap != 0)
            StillRemoved++;
        earlierMap = 0;
        latestMap = 0;
    }
}
