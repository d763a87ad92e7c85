namespace Engine.Drawing;

/// <summary>An asset with placements that the content builder made.</summary>
public sealed class PlacementList(Placement[] items)
{
    public static readonly PlacementList Empty = new([]);

    public Placement[] Items { get; } = items;
}
