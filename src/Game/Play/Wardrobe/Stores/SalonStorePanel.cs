using Veyra.Protocol;
using PartType = Veyra.Config.ConfigEnum.AvatarPartType;

namespace Veyra.Play.Wardrobe;

/// Hair, its colour and faces. What is bought lasts until he wants to look otherwise; what must be unlocked for things first is then
/// sold for money.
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

    /// The server answers by what is then unlocked.
    protected override void Redeem(StoreRedeemWidget box, Ware ware, Action take) =>
        box.Open(StoreRedeemWidget.RedeemType.SalonStore, ware.Good!.ShopGoodCfg.id, () =>
            NetCmd.UnlockSalonItme(new UnlockSalonItmeReq { ShopId = ShopId, GoodIndex = ware.Good.GoodIndex }));
}
