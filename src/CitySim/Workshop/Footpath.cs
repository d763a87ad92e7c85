namespace CitySim.Workshop;

/// <summary>A way on which only people walk, wherever somebody has drawn it.</summary>
public sealed class Footpath
{
    public List<Vector3> Points { get; set; } = [];

    public float Width { get; set; } = 1.5f;
}
