using static Veyra.Config.ConfigConst.GameplayFlag;

namespace Veyra.Rules.Inventory;

/// <summary>Reads the table ItemBaseAttribute, which holds the attributes of items by their flags.</summary>
public static class ItemAttributes
{
    /// <summary>Returns an attribute of an item, or 1 if the item has none, or one near zero.</summary>
    public static double Of(Dictionary<int, Dictionary<int, double>> table, int item, int flag) =>
        table.GetValueOrDefault(item)?.GetValueOrDefault(flag) is > 0.01 and var known ? known : 1;

    /// <summary>Returns the weight of one piece in kilograms.</summary>
    public static double WeightOf(Dictionary<int, Dictionary<int, double>> table, int item) =>
        Of(table, item, GAS_ATTRIBUTE_ITEM_BASE_WEIGHT);
}
