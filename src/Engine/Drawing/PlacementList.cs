namespace Engine.Drawing;

/// Places that content made, as an asset.
public sealed class PlacementList(Placement[] items)
{
    public static readonly PlacementList Empty = new([]);

    public Placement[] Items { get; } = items;
}
