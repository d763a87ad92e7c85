using Veyra.Config;
using PartType = Veyra.Config.ConfigEnum.AvatarPartType;

namespace Veyra.Play.Wardrobe;

/// Something for a slot that is offered to the player: a part, the item by which he owns it, and how it is sold; in his coat room it
/// isn't. Without a part it stands for wearing nothing there.
public sealed record Ware(PartType Slot, AvatarPart? Part = null, int ItemId = 0, ShopGoodData? Good = null)
{
    /// In hundredths.
    public long Price => Good == null ? 0 : ConfigLoader.CostMap[Good.ShopGoodCfg.costId[0]].coinCount;

    public bool IsAffordable => Price <= MoneyManager.GetMoney(ConfigEnum.MoneyType.Cash);

    /// It costs things, too.
    public bool IsForThings => Good is { ShopGoodCfg.costId.Count: > 1 };

    public bool IsOwned => Part == null || StoreManager.ClothingBackpack.Data.OwnClothing.Contains(ItemId);

    public bool IsWorn => (DataManager.Player?.BaseInfo?.PartList.GetValueOrDefault((int)Slot)?.ItemId ?? 0) == (Part?.id ?? 0);

    /// What the shop has for this body, and then what else he owns, to put it on again. What lacks a row is left out.
    public static IEnumerable<Ware> OfShop(int gender) => StoreManager.Shop.Data.ShopGoodList
        .OrderBy(static good => good.ShopGoodCfg.sortIndex).Select(static good => Of(good.ShopGoodCfg.itemId, good)).OfType<Ware>()
        .Where(ware => ClothesRules.Fits(ware.Part!, gender)).Concat(OfCoatRoom(gender)).DistinctBy(static ware => ware.ItemId);

    public static IEnumerable<Ware> OfCoatRoom(int gender) => StoreManager.ClothingBackpack.Data.OwnClothing.Order()
        .Select(static item => Of(item, null)).OfType<Ware>().Where(ware => ClothesRules.Fits(ware.Part!, gender));

    static Ware? Of(int item, ShopGoodData? good) => ConfigLoader.ItemMap.TryGetValue(item, out var row)
        && ConfigLoader.AvatarPartMap.TryGetValue(row.avaterId, out var part) ? new Ware(part.partType, part, item, good) : null;
}
