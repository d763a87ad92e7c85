namespace Engine.Drawing;

/// <summary>An asset that lists where the copies of a model stand. Made by the content builder.</summary>
public sealed class PlacementList(Placement[] items)
{
    public static readonly PlacementList Empty = new([]);

    public Placement[] Items { get; } = items;
}
