namespace Veyra.Play.Inventory;

/// <summary>A product and the materials for making one. Of a material with count 0 the player must own one, but keeps it.</summary>
public sealed record CraftRecipe(int Product, string Theme, (int Item, int Count)[] Materials)
{
    /// <summary>Whether the player has enough material for the given number of products.</summary>
    public bool CanMake(int amount) => Array.TrueForAll(Materials,
        material => StoreManager.Backpack.Data.GetItemAmount(material.Item) >= Math.Max(material.Count * amount, 1));
}
