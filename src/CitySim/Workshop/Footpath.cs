namespace CitySim.Workshop;

/// <summary>A way for pedestrians only, drawn by hand.</summary>
public sealed class Footpath
{
    public List<Vector3> Points { get; set; } = [];

    public float Width { get; set; } = 1.5f;
}
