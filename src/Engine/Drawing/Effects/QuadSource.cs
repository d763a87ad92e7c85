namespace Engine.Drawing;

/// <summary>Base of components that write new quads in each frame, such as particles, lines and signs.</summary>
public abstract class QuadSource : Component
{
    internal static readonly List<QuadSource> Running = [];

    public Material Material { get; set; } = Material.Spot;

    /// <summary>Box around all quads in world space. If it is out of view, no quads are written.</summary>
    public abstract Bounds WorldBounds { get; }

    protected internal abstract void Write(QuadWriter quads);

    protected override void OnEnable() => Running.Add(this);

    protected override void OnDisable() => Running.Remove(this);
}
