using Veyra.Config;

namespace Veyra.Play.Shops;

/// <summary>A good in a shop. Each piece contains <paramref name="amount"/> items.</summary>
public sealed class ShopGoodData(int index, ShopGood row, int stock = ShopRules.Plenty, int amount = 1)
{
    /// <summary>Number by which purchases refer to the good.</summary>
    public int GoodIndex => index;

    public ShopGood ShopGoodCfg => row;

    /// <summary>The stock, which all players share.</summary>
    public int AllNum { get; internal set; } = stock;

    public int Amount => amount;

    public int GoodId => ShopGoodCfg.id;

    public int ItemId => ShopGoodCfg.itemId;

    public ItemBase? ItemBase => ConfigLoader.ItemBaseMap.GetValueOrDefault(ItemId);

    public string Name => ItemBase?.displayName ?? ConfigLoader.ItemMap.GetValueOrDefault(ItemId)?.name ?? "";

    /// <summary>Price of one piece in hundredths of a yuan, or in whole diamonds.</summary>
    public long Price => Cost?.coinCount ?? 0;

    public ConfigEnum.MoneyType Currency => Cost is { cfgId: > 0 and var kind } ? (ConfigEnum.MoneyType)kind : ConfigEnum.MoneyType.Cash;

    Cost? Cost => ConfigLoader.CostMap.GetValueOrDefault(ShopGoodCfg.costId.FirstOrDefault());
}
