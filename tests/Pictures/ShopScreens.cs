/*
 * Opens the shop panels one after the other on a test ground and gathers a screenshot of each,
 * which Take lays out three to a row. For each shop, Fill writes its goods into the shared list of
 * the StoreManager, Open creates, prepares and shows the panel, and Keep or KeepPad takes the
 * picture. Fill has to come before Open, because Open copies the list and restores that copy after
 * showing. A panel stays on the screen until it is closed, either by Keep with an argument or by
 * an explicit call, so the order of the steps decides what each picture contains.
 */
using Engine.Assets;
using Engine.Input;
using Engine.Interface;
using PicturesTests.Walking;
using Veyra.Config;
using Veyra.Protocol;
using Xunit;
using SceneObject = Engine.SceneObject;

namespace PicturesTests;

/// <summary>
/// The shop screens of a vending machine, a food shelf, a wall of weapons, a car in the colour that was chosen before, a single car with
/// the question before the purchase, two shops on the pad, and a counter that sells weapons to somebody who already has one. Before the
/// wall of weapons, the pointer at the edge of the screen turns the view.
/// </summary>
public class ShopScreens() : GroundPicture(80, 60)
{
    /// <summary>
    /// Keep and KeepPad append here, so the order of their calls is the order on the sheet.
    /// </summary>
    readonly List<Picture> pictures = [];
    protected override void Build()
    {
        base.Build();
        // The front of this wall is at z -0.6, a little behind the things, which Thing puts at z
        // -0.3.
        TestGround.Box(new Vector3(0, 1.5f, -0.7f), new Vector3(60, 3, 0.2f), 0x7FA8A0);
    }

    protected override Picture Take()
    {
        Camera.Object.DestroyNow();
        TestGround.Enter(content, new Vector3(0, 0.02f, 8));
        TestGround.WaitFor(Veyra.Base.Authored.FlagData.Init());
        TestGround.WaitFor(PlayHud.Open());
        TestGround.WaitFor(Task.WhenAll(MoneyManager.CreateInstance(), MuiPadTool.CreateInstance(), PopupManager.CreateInstance()));
        MoneyManager.UpdateFromNetData(new WalletProto { MoneyList = { new MoneyProto { MoneyType = 1, Quantity = 6_905_50 } } });

        Fill(5);
        var machine = Open<VendingMachinePanel>(PanelEnum.VendingMachine,
            panel => panel.Stand(Thing("VendingMachine", -12), ConfigLoader.ShopMap[5]));
        machine.ShowGoods();
        Keep(machine);
        // The pointer is still at the edge when the shelf opens, which must not turn the view.
        PointAt(0.97f);
        Fill(33);
        var shelf = Open<CafePanel>(PanelEnum.Cafe,
            panel => ((IShelfPanel)panel).Stand(Thing("MarketShelf", -5), ConfigLoader.ShopMap[34]));
        TestGround.WaitFor(shelf.ShowGoods());
        Keep();
        // Three touches at different places must select three different goods; two equal names
        // would lower the count.
        Assert.Equal(3, new[] { 0.26f, 0.36f, 0.45f }.Select(share => Touch(shelf, share)).Distinct().Count());
        TestGround.WaitFor(UIManager.Close(shelf));
        TestGround.Hold("", 0.5, Roots.Update);
        // The pointer goes back to the middle before the wall of weapons opens, so that its first
        // picture shows the view unturned.
        PointAt(0.5f);
        Fill(35);
        var wall = Open<WeaponStorePanel>(PanelEnum.WeaponStore,
            panel => ((IShelfPanel)panel).Stand(Thing("GunWall", 3), ConfigLoader.ShopMap[35]));
        TestGround.WaitFor(wall.ShowGoods());
        Keep();
        PointAt(0.97f);
        TestGround.Hold("", 0.4, Roots.Update);
        // Leaving the edge after 0.4 seconds ends the turn, so the view rests while Keep waits for
        // its picture.
        PointAt(0.5f);
        Keep(wall);

        var dealer = new SceneObject("dealer").Add<VehicleStoreData>();
        dealer.Stand = new SceneObject("stand").Transform;
        var table = new Vector3(14, 0, 3);
        dealer.Stand.Position = table;
        dealer.Stand.Rotation = Angles.ToRotation(new Vector3(0, City.Rooms.Showroom.Turn, 0));
        dealer.CameraTarget = new SceneObject("camera").Transform;
        // Eye and target keep the offset from the table that they have in the showroom, moved to
        // the table of this scene.
        dealer.CameraTarget.Position = table + City.Rooms.Showroom.Eye - City.Rooms.Showroom.Table;
        dealer.CameraTarget.LookAt(table + City.Rooms.Showroom.Target - City.Rooms.Showroom.Table);
        var cars = Open<VehicleStorePanel>(PanelEnum.VehicleStore, panel => panel.Serve(dealer));
        var house = new VehicleHouseInfo
            { HourseId = 1, Spots = { new VehicleSpot { SpotId = 1 }, new VehicleSpot { SpotId = 2, VehicleUnique = 1 } } };
        cars.ShowGoods(ConfigLoader.VehicleProductMap.Keys, [house]);
        Click(cars, "btn-next");
        Keep();
        Click(cars, "btn-choose");
        UIManager.TryGetPanel<VehicleStoreDetailPanel>(PanelEnum.VehicleStoreDetail, out var colors);
        // Chooses the third colour by calling its button directly. The panel is then closed and
        // opened again, so that the next picture shows whether the choice was kept.
        colors!.RootElement!.Walk().OfType<MButton>().Where(static button => button.Name == "btn-choose").ElementAt(2).onClick!();
        TestGround.WaitFor(UIManager.Close(colors));
        Click(cars, "btn-choose");
        Keep(cars);

        var shown = new SceneObject("beside").Add<VehicleProductPlace>();
        (shown.VehicleShopId, shown.VehicleProductId, shown.CameraTarget) = (13, 5, dealer.CameraTarget);
        // One space of the garage is empty and the other holds a vehicle, so the offer has both
        // kinds to deal with.
        StoreManager.Garage.Data.Garages[1] = new GarageData(1, 1) { Spaces = { [1] = null, [2] = new PersonalVehicleInfo() } };
        var offer = Open<CarPurchaseOfflinePanel>(PanelEnum.CarPurchaseOffline, panel => panel.ShowPurchaseWidget(shown));
        offer.ShowGarages();
        Keep();
        Press(offer, "btn-option");
        Keep(offer);

        Fill(7);
        var pad = MuiPadTool.TryOpenPad<StoreDefaultPanel>();
        TestGround.WaitFor(pad);
        TestGround.WaitFor(pad.Result!.Init(ConfigLoader.ShopMap[7], Thing("OrderStand", -20)));
        KeepPad();
        UIManager.TryGetPanel<StoreDefaultDetailPanel>(PanelEnum.StoreDefaultDetail, out var detail);
        // Something is put into the cart first, so that the picture of the cart is not empty.
        Press(detail!, "btn-addCart");
        Press(pad.Result, "btn-cart");
        KeepPad();
        TestGround.WaitFor(MuiPadTool.TryClosePad());
        TestGround.Hold("", 0.5, Roots.Update);
        Fill(14);
        pad = MuiPadTool.TryOpenPad<StoreDefaultPanel>();
        TestGround.WaitFor(pad);
        // This shop on the pad belongs to no thing in the world, unlike the order stand above.
        TestGround.WaitFor(pad.Result!.Init(ConfigLoader.ShopMap[14], thing: null));
        UIManager.TryGetPanel(PanelEnum.StoreDefaultDetail, out detail);
        for (var i = 0; i < 9; i++)
            Press(detail!, "btn-add");
        KeepPad();
        TestGround.WaitFor(MuiPadTool.TryClosePad());
        TestGround.Hold("", 0.5, Roots.Update);

        // The backpack is filled before the counter opens, so that the panel finds the weapon and
        // the ammunition already owned.
        StoreManager.Backpack.Op.UpdateFromNetData(Finds.Bag((2003, 1), (2101, 60), (2102, 24)));
        Fill(35);
        var counter = Open<SupplyStorePanel>(PanelEnum.SupplyStore, static _ => { });
        counter.ShowGoods();
        Keep();
        Assert.Contains(counter.RootElement!.Walk().OfType<MLabelPro>(),
            static label => label.Name == "txtpro-current" && label.value == "∞");
        // Looks the good up in the shared list, which still has it only because Open put the goods
        // back after showing the counter.
        var weapon = SupplyWeaponStorePanel.Open(2002, StoreManager.Shop.Data.ShopGoodList.Find(static good => good.ItemId == 2002));
        TestGround.WaitFor(weapon);
        Keep();
        return Sheet.Of(pictures, 3);
    }

    /// <summary>
    /// Creates an object with the name of the prefab, spawns the prefab below it and places it
    /// along the wall. A prefab that has no NetObject gets one here, so callers can rely on the
    /// result.
    /// </summary>
    static NetObject Thing(string name, float x)
    {
        var thing = AssetStore.Default.LoadNow($"Things/{name}.prefab").Get<Template>()!.Instantiate(new SceneObject(name).Transform);
        thing.Transform.Position = new Vector3(x, 0, -0.3f);
        return thing.GetOrAdd<NetObject>();
    }

    /// <summary>Fills the shop from the table, because there is no server.</summary>
    static void Fill(int pool)
    {
        var goods = StoreManager.Shop.Data.ShopGoodList;
        goods.Clear();
        // The count is read before the good is added, so the goods are numbered 0, 1, 2 and so on
        // in the order of the table.
        foreach (var row in ConfigLoader.ShopGoodMap.Values.Where(row => row.randomPoolId == pool))
            goods.Add(new ShopGoodData(goods.Count, row, 20));
    }

    /// <summary>
    /// Opens the panel hidden, so that the caller can prepare it before it is seen. The name must
    /// belong to the same panel as T, because showing goes by name and not by type.
    /// </summary>
    static T Open<T>(PanelEnum name, Action<T> prepare) where T : Veyra.Base.Interface.UIPanel, new()
    {
        // A copy, not the list itself, which is cleared below; it brings the goods back whatever
        // showing the panel did to them.
        var goods = StoreManager.Shop.Data.ShopGoodList.ToArray();
        var opening = UIManager.Open<T>(showPanel: false);
        TestGround.WaitFor(opening);
        prepare(opening.Result!);
        TestGround.WaitFor(UIManager.Show(name));
        StoreManager.Shop.Data.ShopGoodList.Clear();
        StoreManager.Shop.Data.ShopGoodList.AddRange(goods);
        return opening.Result!;
    }

    /// <summary>Moves the pointer to this share of the screen's width, halfway up.</summary>
    static void PointAt(float share) =>
        Devices.Feed(new InputEvent(InputKind.PointerMove) { Position = Graphics.ScreenSize * new Vector2(share, 0.5f) });

    /// <summary>Touches the screen halfway up, at this share of its width. Returns the name of the selected good.</summary>
    static string Touch(CafePanel shelf, float share)
    {
        var place = Graphics.ScreenSize * new Vector2(share, 0.5f);
        foreach (var kind in new[] { InputKind.PointerDown, InputKind.PointerUp })
        {
            // Press and release are fed as separate events with 0.1 seconds after each, so the
            // interface is updated in between.
            Devices.Feed(new InputEvent(kind, (int)MouseButton.Left) { Device = 1, Position = place });
            TestGround.Hold("", 0.1, Roots.Update);
        }
        return shelf.View.nameLabel.text;
    }

    /// <summary>
    /// Calls the handler of the first button with this name, without any pointer event and without
    /// letting time pass. It throws if there is no such button or if the button has no handler.
    /// </summary>
    static void Press(Veyra.Base.Interface.UIPanel panel, string button) =>
        panel.RootElement!.Walk().OfType<MButton>().First(found => found.Name == button).onClick!();

    static void Click(Veyra.Base.Interface.UIPanel panel, string button)
    {
        Press(panel, button);
        // Gives the interface time to react, which Press alone does not.
        TestGround.Hold("", 0.3, Roots.Update);
    }

    /// <summary>Keeps a picture of the pad, whose screen is repainted only after a change.</summary>
    void KeepPad()
    {
        Stage.Run(1.5f);
        pictures.Add(Graphics.Read().Resized(960, 540));
    }

    /// <summary>
    /// Waits 1.6 seconds before the picture, so that movements of the interface can come to rest.
    /// Without an argument the panel stays open for further steps; otherwise it is closed after the
    /// picture and gets half a second to disappear.
    /// </summary>
    void Keep(Veyra.Base.Interface.UIPanel? closes = null)
    {
        TestGround.Hold("", 1.6, Roots.Update);
        pictures.Add(Graphics.Read().Resized(960, 540));
        if (closes == null)
            return;
        TestGround.WaitFor(UIManager.Close(closes));
        TestGround.Hold("", 0.5, Roots.Update);
    }
}
