using Veyra.Config;

namespace Veyra.Play.Inventory;

/// <summary>The words on buttons that use an item: one drinks coffee, eats a doughnut, and uses everything else.</summary>
static class UseWords
{
    internal static string Of(int item) => ConfigLoader.ItemBaseMap.GetValueOrDefault(item) switch
    {
        { } row when row.actionArray.Contains(ItemActions.Drink) => "#喝",
        { useEffect: ConfigConst.GameplayFlag.GAS_EFFECT_MODIFYATTRIBUTE_SETARMORCURRENT } => "#穿上",
        // All other items with an effect are food.
        { useEffect: > 0 } => "#吃",
        _ => "#使用",
    };
}
