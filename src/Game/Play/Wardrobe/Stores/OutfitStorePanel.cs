/*
 * Gives LooksStorePanel the details in which a clothes shop differs: its goods, its texts and the
 * rule for locked goods. PanelType and ShopId must be set before the panel is shown, because the
 * base class then reads Title and calls Fetch.
 */
namespace Veyra.Play.Wardrobe;

/// <summary>Sells clothes in a shop, or lets the player change into owned clothes in a changing room.</summary>
public sealed class OutfitStorePanel : LooksStorePanel<OutfitStoreView>
{
    public enum EPanelType { Shop, CoatRoom, WeaponStore }

    /// <summary>Type of the panel. Shops with a counter use WeaponStore.</summary>
    public EPanelType PanelType { get; set; }

    public int ShopId { get; set; } = 3;

    protected override int TabType => 2;

    protected override string Title => PanelType == EPanelType.CoatRoom ? "#更换服饰" : "#购买服饰";

    protected override bool SuggestsFirst => true;

    protected override StoreElements FindElements() => new(View.closeButton, View.confirmButton, View.confirmLabelPro, View.cameraGroup,
        View.clothingNavGroup, View.clothingViceNavGroup, View.redeemGroup, View.itemInfoGroup, View.clothingSlotGridView);

    protected override async Task<IEnumerable<Ware>> Fetch(int gender)
    {
        // The changing room needs no shop data, so ShopId matters only for the other types.
        if (PanelType == EPanelType.CoatRoom)
            return Ware.OfCoatRoom(gender);
        await StoreManager.Shop.Op.GetGlobalShopData(ShopId);
        return Ware.OfShop(gender);
    }

    protected override bool IsLocked(Ware ware) => ware.IsForThings && !ware.IsOwned;

    /// <summary>
    /// Worn is tested first, since a worn good may also be owned.
    /// </summary>
    protected override string Offer(Ware ware) => ware.IsWorn ? "#已穿着" : ware.IsOwned ? "#穿着" : "#购买并穿着";

    /// <summary>
    /// The base class calls this only for a chosen good that IsLocked reports.
    /// </summary>
    protected override void Redeem(StoreRedeemWidget box, Ware ware, Action take) =>
        box.Open(StoreRedeemWidget.RedeemType.OutfitStore, ware.Good!.ShopGoodCfg.id, take);
}
