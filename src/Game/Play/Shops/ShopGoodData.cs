using Veyra.Config;

namespace Veyra.Play.Shops;

/// <summary>
/// A good in a shop. Purchases refer to it by <paramref name="GoodIndex"/>. <paramref name="AllNum"/> is the stock shared by all players,
/// and each piece contains <paramref name="Amount"/> items.
/// </summary>
public sealed record ShopGoodData(int GoodIndex, ShopGood ShopGoodCfg, int AllNum = ShopRules.Plenty, int Amount = 1)
{
    public int GoodId => ShopGoodCfg.id;

    public int ItemId => ShopGoodCfg.itemId;

    public ItemBase? ItemBase => ConfigLoader.ItemBaseMap.GetValueOrDefault(ItemId);

    public string Name => ItemBase?.displayName ?? ConfigLoader.ItemMap.GetValueOrDefault(ItemId)?.name ?? "";

    /// <summary>Price of one piece in hundredths of a yuan, or in whole diamonds.</summary>
    public long Price => Cost?.coinCount ?? 0;

    public ConfigEnum.MoneyType Currency => Cost is { cfgId: > 0 and var kind } ? (ConfigEnum.MoneyType)kind : ConfigEnum.MoneyType.Cash;

    Cost? Cost => ConfigLoader.CostMap.GetValueOrDefault(ShopGoodCfg.costId.FirstOrDefault());
}
