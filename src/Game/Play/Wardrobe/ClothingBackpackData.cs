namespace Veyra.Play.Wardrobe;

public sealed class ClothingBackpackData : StoreData
{
    /// <summary>IDs of the clothing items that the player owns.</summary>
    public List<int> OwnClothing { get; } = [];

    public override void Clear() => OwnClothing.Clear();
}
