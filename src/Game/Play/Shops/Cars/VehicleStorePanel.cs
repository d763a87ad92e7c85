/*
 * Drives the browsing and ordering of a dealer's vehicles. Open creates the panel unshown and
 * hands it the dealer; OnShow then asks the server for goods and garages, and ShowGoods stores
 * both and selects the first product. Select describes the product at index and passes it to the
 * model that OnUpdate turns. Choose opens the detail panel, whose callbacks lead to Paint and
 * Order, and OnDelivered leaves the panel when the server reports success. Nearly every step after
 * an await checks again whether the view, the dealer or the detail panel is still there.
 */
using Engine.Interface;
using Veyra.Config;
using Veyra.Protocol;
using SceneObject = Engine.SceneObject;

namespace Veyra.Play.Shops;

/// <summary>
/// Shows a dealer's vehicles one at a time on a turntable. An order contains a colour and a garage, and lasts until the vehicle is
/// delivered there.
/// </summary>
public sealed class VehicleStorePanel : ServedPanel<VehicleStoreView>
{
    /// <summary>Speed of the turntable in degrees per second.</summary>
    const float Spin = 9;

    /// <summary>Number of properties shown for a vehicle.</summary>
    const int Figures = 4;

    readonly List<int> products = [];
    readonly List<WeaponStoreAttributeWidget> bars = [];
    readonly List<VehicleHouseInfo> houses = [];
    StoreRedeemWidget? redeem;
    VehicleStoreData? dealer;
    ShownVehicle? model;
    /// <summary>
    /// ordered keeps the value that index had when the order was sent. It is -1 while no order is
    /// waiting, which Choose and Order test as a negative number.
    /// </summary>
    int index, ordered = -1;
    float turn;

    VehicleProduct Product => ConfigLoader.VehicleProductMap[products[index]];

    public static async Task Open(VehicleStoreData dealer)
    {
        if (await UIManager.Open<VehicleStorePanel>(showPanel: false) is not { } panel)
            return;
        // The dealer has to be set before Show, because OnShow gives up without one.
        panel.Serve(dealer);
        await UIManager.Show(PanelEnum.VehicleStore);
    }

    internal void Serve(VehicleStoreData dealer) => this.dealer = dealer;

    protected override async Task OnOpen()
    {
        View.nextButton.onClick = () => Select(index + 1);
        View.previousButton.onClick = () => Select(index - 1);
        View.chooseButton.onClick = () => Choose().Forget();
        View.chooseButton.IsShown = false;
        View.closeButton.IsShown = View.redeemGroup.IsShown = View.itemInfoGroup.IsShown = false;
        redeem = await UIManager.CreateWidget<StoreRedeemWidget>();
        if (!HasView)
            return;
        if (redeem?.RootElement is { } things)
            View.redeemGroup.Add(things);
        redeem?.SetButtonText("#选择颜色和车库");
        for (var i = 0; i < Figures; i++)
            if (await UIManager.CreateWidget<WeaponStoreAttributeWidget>() is { } bar && HasView)
            {
                bars.Add(bar);
                View.weaponAttributesScrollView.AddElement(bar.RootElement!);
            }
    }

    protected override async Task OnShow()
    {
        // Needs a living dealer with a camera target, and Begin must return true. Otherwise
        // nothing is requested and the parked vehicle stays visible.
        if (dealer.Alive() is not { CameraTarget: { } eye } place || !Begin("#浏览载具"))
            return;
        Visit!.Film(eye.Position, eye.Rotation);
        SetParked(false);
        Listen(SceneCmd.BuyVehicleNotity, OnDelivered);
        // This request is started before the garages are awaited, so neither has to wait for the
        // other's answer.
        var asked = NetCmd.VehicleShopGoodsListReq(new VehicleShopGoodsListReq { ShopId = place.VehicleShopId });
        var garages = await NetCmd.VehicleHouseInfoReq(new VehicleHouseInfoReq());
        var list = await asked;
        if (!HasView)
            return;
        if (garages.IsOk() && list.IsOk())
            ShowGoods(list.Data.GoodsList, garages.Data.Hourses);
    }

    internal void ShowGoods(IEnumerable<int> goods, IEnumerable<VehicleHouseInfo> garages)
    {
        houses.AddRange(garages);
        // Goods without a row in VehicleProductMap are dropped, because Product looks the ID up
        // directly and would throw.
        products.AddRange(goods.Where(ConfigLoader.VehicleProductMap.ContainsKey));
        Select(0);
    }

    protected override void OnUpdate(float deltaTime)
    {
        // The angle grows with the elapsed time and not with the number of frames: a frame of 0.02
        // s adds 9 × 0.02 = 0.18 degrees.
        if (model.Alive() is { } shown)
            shown.Transform.LocalRotation = Angles.ToRotation(new Vector3(0, turn += Spin * deltaTime, 0));
    }

    protected override void OnClose()
    {
        base.OnClose();
        model.Alive()?.Object.Destroy();
        SetParked(true);
        UIManager.Close(PanelEnum.VehicleStoreDetail).Forget();
    }

    protected override void OnClear()
    {
        redeem?.Clear();
        MuiUtil.ClearWidgets(bars);
    }

    void SetParked(bool isThere)
    {
        // The dealer's parked vehicle is hidden while the panel shows its own model, and OnClose
        // brings it back.
        if (dealer.Alive()?.Parked.Alive() is { } parked)
            parked.Object.IsActive = isThere;
    }

    void Select(int next)
    {
        if (products.Count == 0)
            return;
        // Wraps around at both ends. With 5 products, 5 becomes 0, and -1 becomes (-1 + 5) % 5 =
        // 4. Adding the count is needed because the remainder of a negative number is negative in
        // C#.
        index = (next % products.Count + products.Count) % products.Count;
        var car = Product.Car;
        View.vehicleNameLabelPro.value = car.Name;
        View.vehicleTypeLabelPro.value = ConfigLoader.VehicleCarTypeMap.GetValueOrDefault(car.vehicleCarTypeId)?.typeName ?? "";
        View.vehicleDetailLabelPro.value = car.desc;
        View.priceAmountLabel.Written = Prices.GetMoneyByCostId(Product.originalPrice[0]);
        View.rarityGroup.Style.BackgroundColor = MuiUtil.GetQualityColor(car.quality);
        // Costs other than money are shown together with the amount that the player has.
        var costsThings = Product.originalPrice.Count > 1;
        View.chooseButton.IsShown = !costsThings;
        View.redeemGroup.IsShown = costsThings;
        // The first cost is skipped because priceAmountLabel already shows it. The redeem widget's
        // button then takes the place of chooseButton.
        if (costsThings)
            redeem?.SetCostList(Product.originalPrice.Skip(1), () => Choose().Forget());
        // Zip stops at the shorter sequence, so a missing bar or figure causes no error.
        foreach (var (bar, figure) in bars.Zip(car.Figures))
            bar.Show(figure.Name, figure.Value);
        // The model is made at the first selection that finds the dealer's stand, and later
        // selections reuse it.
        if (model == null && dealer.Alive()?.Stand.Alive() is { } stand)
            model = new SceneObject("Shown", stand).Add<ShownVehicle>();
        model.Alive()?.Show(products[index]).Forget();
    }

    void Paint(int color) => model.Alive()?.Paint(color);

    async Task Choose()
    {
        // The tests run from left to right, so the detail panel opens only if there is a product
        // and no order is waiting.
        if (products.Count == 0 || ordered >= 0 || await UIManager.Open<VehicleStoreDetailPanel>() is not { } detail || !HasView)
            return;
        // Hide this panel while the detail panel is open.
        RootElement!.Style.Visibility = Visibility.Hidden;
        // The detail panel starts with the model's present colour, or 0 without a model. The last
        // callback makes this panel visible again.
        detail.Init(Product, model.Alive()?.Color ?? 0, houses, Paint, (color, house) => Order(color, house, detail).Forget(), () =>
        {
            if (HasView)
                RootElement!.Style.Visibility = Visibility.Visible;
        });
    }

    /// <summary>
    /// Orders the vehicle after a question. Only one order is possible at a time. The server reports when the vehicle has been delivered.
    /// </summary>
    async Task Order(int color, int house, VehicleStoreDetailPanel detail)
    {
        // ordered is tested again here because another order may have been sent while the question
        // was open.
        if (!await Payment.Agree(detail, Product.Car.Name, Product.Price) || ordered >= 0 || dealer.Alive() is not { } place)
            return;
        // Set before the request is awaited, so that a second call stops at the test above.
        ordered = index;
        var request = new BuyVehicleReq { ShopId = place.VehicleShopId, ProductSeqId = index, HouseId = house };
        foreach (var part in Product.ColorsOf(color))
            request.ColorList.Add(part);
        detail.SetBusy(true);
        // A good answer means only that the order was accepted. ordered and the busy state
        // therefore stay until OnDelivered.
        if ((await NetCmd.BuyVehicle(request)).IsOk())
            return;
        // A refused order releases the lock, so that the player can try again.
        ordered = -1;
        if (detail.isOpen)
            detail.SetBusy(false);
    }

    void OnDelivered(BuyVehicleNotify told)
    {
        // Only a success for the waiting product at this dealer's shop counts. Without a living
        // dealer the shop comparison fails too, because null equals no ID.
        if (!told.Succ || told.ProductSeqId != ordered || told.ShopId != dealer.Alive()?.VehicleShopId)
            return;
        AudioManager.PlayPurchaseSound();
        PopupManager.Show(new PopupInfoResultTitle("#感谢订购",
            Phrase.Of("{0} 已送达您的车库。用手机上的“叫车”可以把它送到您身边。", Product.Car.Name), PopupManager.Hide));
        Leave();
    }
}
