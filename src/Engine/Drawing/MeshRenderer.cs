namespace Engine.Drawing;

/// <summary>Draws a mesh at the position of its object.</summary>
public sealed class MeshRenderer : Component
{
    static readonly Material[] standard = [Material.Standard];

    /// <summary>Running renderers without levels of detail. A renderer without a mesh is in none of the lists.</summary>
    internal static readonly List<MeshRenderer> Visible = [];

    /// <summary>Running renderers that cameras don't show, but that cast shadows.</summary>
    internal static readonly List<MeshRenderer> ShadowsOnly = [];

    static uint lastSeed;

    /// <summary>The list that contains this renderer, and its place there.</summary>
    List<MeshRenderer>? list;
    int index;
    int earlierMap, latestMap;
    uint measuredVersion;
    Bounds measuredFor = Bounds.Empty;
    Bounds worldBounds;

    public Mesh? Mesh
    {
        get;
        set
        {
            field = value;
            Caster = null;
            Enlist();
        }
    }

    /// <summary>A simpler mesh that is drawn into the sun's shadow map; null for the mesh itself. A new mesh resets it.</summary>
    public Mesh? Caster { get; set; }

    /// <summary>One material per part of the mesh. The last one is also used for all further parts.</summary>
    public Material[] Materials { get; set; } = standard;

    public Material Material
    {
        get => Materials[0];
        set => Materials = [value];
    }

    /// <summary>Colours of slots 1 to 15.</summary>
    public Color32[] Palette { get; set; } = [];

    /// <summary>Values for this renderer alone. They prevent drawing it together with others.</summary>
    public PropertyValues? Values { get; set; }

    /// <summary>Values of Outline.glsl for an outline around the mesh; null for no outline.</summary>
    public PropertyValues? Outline { get; set; }

    public ShadowMode Shadows
    {
        get;
        set
        {
            field = value;
            Enlist();
        }
    }

    /// <summary>Whether cameras skip this renderer because larger objects are known to hide it. Its shadow is still drawn.</summary>
    public bool IsOutOfSight { get; set; }

    /// <summary>The object of each bone of a skinned mesh.</summary>
    public Transform[] Bones { get; set; } = [];

    /// <summary>Bone matrices of a skinned mesh without bone objects: from the mesh at rest to this object's space.</summary>
    public Matrix4x4[] Pose { get; set; } = [];

    public bool IsSkinned => Bones.Length > 0 || Pose.Length > 0;

    /// <summary>Box around the mesh in world space. For skinned meshes it is half as large again, as a margin for their poses.</summary>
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
            return worldBounds = (IsSkinned ? WithMargin(own) : own).Transformed(Transform.World);
        }
    }

    /// <summary>
    /// The box of a mesh with bone objects at the place of the bone that moves its first vertex; null for other meshes. Unlike
    /// <see cref="WorldBounds"/>, it follows people who sit or lie.
    /// </summary>
    internal Bounds? PosedBounds
    {
        get
        {
            if (Bones.Length == 0 || Mesh?.Data is not { Weights.Length: > 0 } data)
                return null;
            var bone = data.Weights[0].Bone0;
            return bone < Bones.Length && bone < data.BoneOffsets.Length
                ? WithMargin(data.Bounds).Transformed(data.BoneOffsets[bone] * Bones[bone].World) : null;
        }
    }

    /// <summary>The last frame in which a movement was noticed. New renderers count as resting.</summary>
    internal int LastMoved { get; private set; } = int.MinValue;

    /// <summary>Increases when a renderer is removed while a shadow map still shows it.</summary>
    internal static int StillRemoved { get; private set; }

    /// <summary>Number with which shaders vary equal objects. It is the same in each run of the program.</summary>
    internal uint Seed { get; } = ++lastSeed;

    internal Instance Packed;

    internal int PackedFrame;

    internal LevelGroup? Levels { get; private set; }

    internal PerObjShadowRenderingController? ShadowOwner;

    internal int Level { get; private set; }

    internal void Join(LevelGroup levels, int level)
    {
        (Levels, Level) = (levels, level);
        Enlist();
    }

    internal Material MaterialOf(int part) => Materials[Math.Min(part, Materials.Length - 1)];

    /// <summary>
    /// Notes that the renderer is drawn into a shadow map. Two maps are remembered: the finished one and the one in progress.
    /// </summary>
    internal void EnterShadowMap(int map)
    {
        earlierMap = latestMap;
        latestMap = map;
    }

    internal bool IsInShadowMap(int map) => latestMap == map || earlierMap == map;

    static Bounds WithMargin(Bounds skinned) => Bounds.Around(skinned.Center, skinned.Size * 1.5f);

    protected override void OnEnable() => Enlist();

    protected override void OnDisable() => Enlist();

    /// <summary>Moves the renderer to the list that matches its current state.</summary>
    void Enlist()
    {
        var wanted = !IsRunning || Mesh == null ? null : Levels != null ? Levels.RunningAt(Level)
            : Shadows == ShadowMode.Only ? ShadowsOnly : Visible;
        if (wanted == list)
            return;
        if (list != null)
        {
            var last = list[^1];
            list[index] = last;
            last.index = index;
            list.RemoveAt(list.Count - 1);
            if (latestMap != 0)
                StillRemoved++;
            earlierMap = 0;
            latestMap = 0;
        }
        list = wanted;
        if (list == null)
            return;
        index = list.Count;
        list.Add(this);
    }
}
