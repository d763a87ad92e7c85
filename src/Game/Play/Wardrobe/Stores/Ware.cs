using Veyra.Config;
using PartType = Veyra.Config.ConfigEnum.AvatarPartType;

namespace Veyra.Play.Wardrobe;

/// <summary>
/// A part that is offered to the player, with its item and, in shops, its price. If there is no part, it stands for wearing nothing in the
/// slot.
/// </summary>
public sealed record Ware(PartType Slot, AvatarPart? Part = null, int ItemId = 0, ShopGoodData? Good = null)
{
    /// <summary>Price in hundredths of a yuan.</summary>
    public long Price => Good == null ? 0 : ConfigLoader.CostMap[Good.ShopGoodCfg.costId[0]].coinCount;

    public bool IsAffordable => Price <= MoneyManager.GetMoney(ConfigEnum.MoneyType.Cash);

    /// <summary>Whether the good also costs items.</summary>
    public bool IsForThings => Good is { ShopGoodCfg.costId.Count: > 1 };

    public bool IsOwned => Part == null || StoreManager.ClothingBackpack.Data.OwnClothing.Contains(ItemId);

    public bool IsWorn => (DataManager.Player?.BaseInfo?.PartList.GetValueOrDefault((int)Slot)?.ItemId ?? 0) == (Part?.id ?? 0);

    /// <summary>
    /// Returns the goods of the current shop that fit the body, followed by the player's other clothes. Items without a table row are left
    /// out.
    /// </summary>
    public static IEnumerable<Ware> OfShop(int gender) => StoreManager.Shop.Data.ShopGoodList
        .OrderBy(static good => good.ShopGoodCfg.sortIndex).Select(static good => Of(good.ShopGoodCfg.itemId, good)).OfType<Ware>()
        .Where(ware => ClothesRules.Fits(ware.Part!, gender)).Concat(OfCoatRoom(gender)).DistinctBy(static ware => ware.ItemId);

    public static IEnumerable<Ware> OfCoatRoom(int gender) => StoreManager.ClothingBackpack.Data.OwnClothing.Order()
        .Select(static item => Of(item, null)).OfType<Ware>().Where(ware => ClothesRules.Fits(ware.Part!, gender));

    static Ware? Of(int item, ShopGoodData? good) => ConfigLoader.ItemMap.TryGetValue(item, out var row)
        && ConfigLoader.AvatarPartMap.TryGetValue(row.avaterId, out var part) ? new Ware(part.partType, part, item, good) : null;
}
