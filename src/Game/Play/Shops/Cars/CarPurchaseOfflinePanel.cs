/*
 * Leads the player from the price of a vehicle to its order. Open creates the panel hidden, fills
 * it and only then shows it. Two widgets share one group, and Show makes just one of them visible:
 * the card with the price, whose button starts Purchase, or the list of garages, whose choice
 * starts Order. Order asks for consent, sends the request and leaves the panel if the server
 * accepts.
 */
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Shops;

/// <summary>Sells the vehicle that the player stands in front of. The player chooses a garage and confirms the purchase.</summary>
public sealed class CarPurchaseOfflinePanel : ServedPanel<CarPurchaseOfflineView>
{
    CarStorePurchaseWidget? card;
    CarStorageAddressChooseWidget? garages;
    VehicleProductPlace? place;
    bool isSending;

    /// <summary>
    /// Needs place to be set. The row is looked up at each use, so it follows a change of place.
    /// </summary>
    VehicleProduct Product => ConfigLoader.VehicleProductMap[place!.VehicleProductId];

    bool IsChoosingGarage => garages?.RootElement is { IsShown: true };

    public static async Task Open(VehicleProductPlace place)
    {
        if (await UIManager.Open<CarPurchaseOfflinePanel>(showPanel: false) is not { } panel)
            return;
        panel.ShowPurchaseWidget(place);
        await UIManager.Show(PanelEnum.CarPurchaseOffline);
    }

    /// <summary>Returns from the choice of a garage to the price.</summary>
    public override bool GoBack()
    {
        if (!IsChoosingGarage)
            return base.GoBack();
        ShowCard();
        return true;
    }

    internal void ShowPurchaseWidget(VehicleProductPlace place)
    {
        this.place = place;
        card?.SetVehicleInfo(ConfigLoader.VehicleShopMap[place.VehicleShopId], Product);
        ShowCard();
    }

    protected override async Task OnOpen()
    {
        card = await UIManager.CreateWidget<CarStorePurchaseWidget>();
        garages = await UIManager.CreateWidget<CarStorageAddressChooseWidget>();
        // The view may be gone after the two awaits, and either widget may be missing. The
        // callbacks are connected only if everything is there.
        if (!HasView || card?.RootElement is not { } first || garages?.RootElement is not { } second)
            return;
        View.profileGroup.Add(first);
        View.profileGroup.Add(second);
        card.Bought = () => Purchase().Forget();
        garages.Chosen = house => Order(house).Forget();
    }

    protected override Task OnShow()
    {
        if (place.Alive() is { } here && Begin(ConfigLoader.VehicleShopMap[here.VehicleShopId].vehicleShopName)
            && here.CameraTarget is { } eye)
            Visit!.Film(eye.Position, eye.Rotation);
        return Task.CompletedTask;
    }

    protected override void OnClear()
    {
        card?.Clear();
        garages?.Clear();
    }

    void ShowCard() => Show(isGarages: false);

    void Show(bool isGarages)
    {
        if (card?.RootElement is { } first && garages?.RootElement is { } second)
            (first.IsShown, second.IsShown) = (!isGarages, isGarages);
    }

    /// <summary>Shows the player's garages. The player needs enough money and a free space in one of them.</summary>
    async Task Purchase()
    {
        // The money is checked first, so that garages aren't fetched for a vehicle the player
        // can't pay for. HasView comes last, because the panel may close during the fetch.
        if (Payment.IsCovered(Product.Price) && await StoreManager.Garage.Op.Fetch() && HasView)
            ShowGarages();
    }

    /// <summary>
    /// Works on the garage data that Purchase has just fetched. If no garage has space, the card
    /// stays visible.
    /// </summary>
    internal void ShowGarages()
    {
        var free = StoreManager.Garage.Data.Garages.Values.Where(static garage => garage.HasBlankPoint()).ToArray();
        if (free.Length == 0)
        {
            MuiUtil.Refuse("#没有空车位");
            return;
        }
        garages!.RefreshGarages(free);
        garages.ShowChooseTip(Product.Car.Name);
        Show(isGarages: true);
    }

    async Task Order(int house)
    {
        // The place is checked after the player's consent, because it may vanish while the
        // question is open.
        if (isSending || !await Payment.Agree(this, Product.Car.Name, Product.Price) || place.Alive() is not { } here)
            return;
        isSending = true;
        // ProductSeqId is the position in the dealer's list, counted from 0: for product 15 in the
        // list 12, 15, 18 it is 1.
        var request = new BuyVehicleReq
        {
            ShopId = here.VehicleShopId, HouseId = house,
            ProductSeqId = ConfigLoader.VehicleShopMap[here.VehicleShopId].brushingPointProduct.IndexOf(here.VehicleProductId),
        };
        // Orders the first paint of the row, as this panel offers no choice of colour. A paint can
        // have several parts; one written as #FF8000 is sent as X 255, Y 128, Z 0.
        foreach (var part in Product.ColorsOf(0))
            request.ColorList.Add(part);
        var answer = await NetCmd.BuyVehicle(request);
        // Reset before the answer is examined, so that the player can order again after a refusal.
        isSending = false;
        if (!answer.IsOk())
            return;
        AudioManager.PlayPurchaseSound();
        MuiUtil.ShowNotification("#您的载具已送达车库", true);
        // The player may have closed the panel before the answer came. The purchase is announced
        // all the same.
        if (HasView)
            Leave();
    }
}
