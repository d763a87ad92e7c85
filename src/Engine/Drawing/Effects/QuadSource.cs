namespace Engine.Drawing;

/// Something made anew in each frame from flat quads in the world: particles, lines, pictures on signs.
public abstract class QuadSource : Component
{
    internal static readonly List<QuadSource> Running = [];

    public Material Material { get; set; } = Material.Spot;

    /// What its quads lie within; outside of the view they are not made.
    public abstract Bounds WorldBounds { get; }

    protected internal abstract void Write(QuadWriter quads);

    protected override void OnEnable() => Running.Add(this);

    protected override void OnDisable() => Running.Remove(this);
}
