namespace Veyra.Play.Inventory;

/// Something that can be made, with the materials for one. Of those with a count of 0 he only has to have one.
public sealed record CraftRecipe(int Product, string Theme, (int Item, int Count)[] Materials)
{
    /// He has all that so many of them take.
    public bool CanMake(int amount) => Array.TrueForAll(Materials,
        material => StoreManager.Backpack.Data.GetItemAmount(material.Item) >= Math.Max(material.Count * amount, 1));
}
