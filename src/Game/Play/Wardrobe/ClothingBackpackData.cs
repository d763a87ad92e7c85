namespace Veyra.Play.Wardrobe;

public sealed class ClothingBackpackData : StoreData
{
    /// Numbers of items.
    public List<int> OwnClothing { get; } = [];

    public override void Clear() => OwnClothing.Clear();
}
