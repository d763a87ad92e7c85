namespace Veyra.Rules.Inventory;

/// <summary>What can be done with an item of the bag, by the rows of the table ItemAction.</summary>
public static class ItemActions
{
    public const int Use = 1, Drink = 2, Drop = 3;
}
