namespace Engine.Drawing;

/// Draws a mesh at many places that move: cars, people, loose chairs. Whoever moves them clears it and adds all copies
/// anew before each frame is drawn. Places are in the world, whatever the object's own place.
public sealed class MovingCopies : Component
{
    internal static readonly List<MovingCopies> Running = [];

    /// Most never need more room.
    internal readonly List<MovingCopy> Items = new(16);

    /// From near to far.
    public MeshLevel[] Levels { get; set; } = [];

    public Material Material { get; set; } = Material.Standard;

    public ShadowMode Shadows { get; set; }

    /// Casts the shadow of each in place of its third level of detail.
    public Mesh? Caster { get; set; }

    /// Metres from the camera beyond which none of them casts a shadow.
    public float ShadowReach { get; set; } = 55;

    public int Count => Items.Count;

    /// Metres from the player's camera beyond which none of them is drawn: there is no need to add what is farther off.
    public float Reach => Levels.Length == 0 || Camera.Main is not { } camera ? 0 : Levels[^1].Until / camera.DistanceScale;

    public void Clear() => Items.Clear();

    public void Add(in MovingCopy copy) => Items.Add(copy);

    protected override void OnEnable() => Running.Add(this);

    protected override void OnDisable() => Running.Remove(this);
}
