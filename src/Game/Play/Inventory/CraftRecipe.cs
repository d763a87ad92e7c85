namespace Veyra.Play.Inventory;

/// <summary>An item that can be made, and the materials for one. A material with a count of 0 is needed but not used up.</summary>
public sealed record CraftRecipe(int Product, string Theme, (int Item, int Count)[] Materials)
{
    /// <summary>Returns true if the player has the materials for this amount.</summary>
    public bool CanMake(int amount) => Array.TrueForAll(Materials,
        material => StoreManager.Backpack.Data.GetItemAmount(material.Item) >= Math.Max(material.Count * amount, 1));
}
