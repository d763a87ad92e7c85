using Veyra.Protocol;
using PartType = Veyra.Config.ConfigEnum.AvatarPartType;

namespace Veyra.Play.Wardrobe;

/// <summary>
/// Sells hairstyles, hair colours and faces. A purchase lasts until the player changes it again. Some goods must first be unlocked with
/// items and can then be bought for money.
/// </summary>
public sealed class SalonStorePanel : LooksStorePanel<SalonStoreView>
{
    const int ShopId = 4;

    protected override int TabType => 1;

    protected override string Title => "#理发店";

    protected override PartType FirstSlot => PartType.HairStyle;

    protected override bool SuggestsFirst => false;

    protected override StoreElements FindElements() => new(View.closeButton, View.confirmButton, View.confirmLabelPro, View.cameraGroup,
        View.appearanceNavGroup, View.appearanceViceNavGroup, View.redeemGroup, View.itemInfoGroup, View.appearanceSlotGridView);

    protected override async Task<IEnumerable<Ware>> Fetch(int gender)
    {
        await StoreManager.Shop.Op.GetGlobalShopData(ShopId);
        return Ware.OfShop(gender);
    }

    protected override bool IsLocked(Ware ware) => ware.IsForThings && !ware.IsWorn
        && !StoreManager.SalonStoreUnlocked.UnlockedIds.Contains(ware.ItemId);

    protected override string Offer(Ware ware) => ware.IsWorn ? "#当前选择" : "#更换外观";

    /// <summary>Unlocks a good with items. The server then sends the new list of unlocked goods.</summary>
    protected override void Redeem(StoreRedeemWidget box, Ware ware, Action take) =>
        box.Open(StoreRedeemWidget.RedeemType.SalonStore, ware.Good!.ShopGoodCfg.id, () =>
            NetCmd.UnlockSalonItme(new UnlockSalonItmeReq { ShopId = ShopId, GoodIndex = ware.Good.GoodIndex }));
}
