using Veyra.Config;

namespace Veyra.Play.Shops;

/// Something that a shop sells, and its place there, by which it is bought. AllNum pieces are left for everybody; each is Amount things.
public sealed record ShopGoodData(int GoodIndex, ShopGood ShopGoodCfg, int AllNum = ShopRules.Plenty, int Amount = 1)
{
    public int GoodId => ShopGoodCfg.id;

    public int ItemId => ShopGoodCfg.itemId;

    public ItemBase? ItemBase => ConfigLoader.ItemBaseMap.GetValueOrDefault(ItemId);

    public string Name => ItemBase?.displayName ?? ConfigLoader.ItemMap.GetValueOrDefault(ItemId)?.name ?? "";

    /// Of one piece, in hundredths; in whole diamonds where it is sold for these.
    public long Price => Cost?.coinCount ?? 0;

    public ConfigEnum.MoneyType Currency => Cost is { cfgId: > 0 and var kind } ? (ConfigEnum.MoneyType)kind : ConfigEnum.MoneyType.Cash;

    Cost? Cost => ConfigLoader.CostMap.GetValueOrDefault(ShopGoodCfg.costId.FirstOrDefault());
}
