namespace Veyra.Rules.Inventory;

/// <summary>Rows of the table ItemAction for actions with items in the backpack.</summary>
public static class ItemActions
{
    public const int Use = 1, Drink = 2, Drop = 3;
}
