namespace Engine.Drawing;

/// <summary>
/// Draws a mesh at many moving positions, such as cars, people or loose chairs. The owner clears the list and adds all copies again before
/// each frame. Positions are in world space; the object's own position is ignored.
/// </summary>
public sealed class MovingCopies : Component
{
    internal static readonly List<MovingCopies> Running = [];

    /// <summary>The copies of this frame. The initial capacity is enough for most lists.</summary>
    internal readonly List<MovingCopy> Items = new(16);

    /// <summary>Levels of detail, from near to far.</summary>
    public MeshLevel[] Levels { get; set; } = [];

    public Material Material { get; set; } = Material.Standard;

    public ShadowMode Shadows { get; set; }

    /// <summary>Mesh that casts the shadows instead of the third level of detail, or null.</summary>
    public Mesh? Caster { get; set; }

    /// <summary>Distance in metres from the camera beyond which no copy casts a shadow.</summary>
    public float ShadowReach { get; set; } = 55;

    public int Count => Items.Count;

    /// <summary>Distance in metres from the main camera beyond which no copy is drawn. Copies farther away needn't be added.</summary>
    public float Reach => Levels.Length == 0 || Camera.Main is not { } camera ? 0 : Levels[^1].Until / camera.DistanceScale;

    public void Clear() => Items.Clear();

    public void Add(in MovingCopy copy) => Items.Add(copy);

    protected override void OnEnable() => Running.Add(this);

    protected override void OnDisable() => Running.Remove(this);
}
