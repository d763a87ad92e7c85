/*
 * Shows a series of screens one after another and returns a sheet of them. Build starts the
 * interface and the managers that the screens draw on. Take then fills in data, opens panels or
 * places single widgets, clicks buttons where a choice is needed, and calls Keep for a picture.
 * Since all screens share one root view, what was shown before is hidden or closed before the next
 * screen. Open and Place wait for the interface's tasks, and Click presses a button by its name
 * and position.
 */
using Engine.Interface;
using PicturesTests.Walking;
using Veyra.Config;
using Veyra.Play.Shops;
using Veyra.Play.Start;
using Veyra.Protocol;

namespace PicturesTests;

/// <summary>
/// Screens for later features: the game's name over a view, choices of colours and things, a shop with a bill, vehicles for a match and in
/// a garage, and a title that closes with a click.
/// </summary>
public class LaterScreens : PictureTest
{
    protected override void Build()
    {
        ShowGround();
        Stage.Pass(GameInterface.Start(BuildContent()));
        Engine.Animation.Animations.RunIn(GameLoop.Current);
        Engine.Assets.AssetStore.Default.LoadNow("Layers.asset").Get<LayerTable>()!.Define();
        BodyParts.InitPartCfg();
        Stage.Pass(DayTimeManager.CreateInstance());
        Stage.Pass(TimeManager.CreateInstance());
        Stage.Pass(MoneyManager.CreateInstance());
        Stage.Pass(StoreManager.CreateInstance());
        Stage.Pass(NetManager.CreateInstance());
    }

    protected override Picture Take()
    {
        var pictures = new List<Picture>();
        Open<LandscapeDisplayPanel>();
        Open<LogoDisplayPanel>();
        Place<LogoDisplaySmallWidget>(1500, 900);
        Place<MoodIconWidget>(1600, 912).Show();
        for (var i = 0; i < 3; i++)
        {
            var paint = Place<ChooseColorWidget>(700 + i * 80, 900);
            paint.SetData(i, new PaintColor { id = i, hex = new[] { "#F2683C", "#2F6F73", "#E9B44C" }[i], alpha = 1 },
                static (_, _) => { });
            paint.SetSelected(i == 1);
            var pair = Place<ColorOptionWidget>(1000 + i * 90, 900);
            // The last pair has "oops" as its second colour, so the widget also has to cope with
            // text that is no colour.
            pair.Init(i, new VehicleColor { color = new[] { "#F2683C,#FFFFFF", "#2F6F73,#16202C", "#E9B44C,oops" }[i] }, static _ => { });
            pair.SetSelected(i == 1);
        }
        Place<ChosenIconProfileWidget>(120, 700).SetData(new HoldData { NormalItem = new NormalItemProto { PropId = 104, Quantity = 3 } });
        ConfigBuilder.BuildCommonColor();
        Place<CapaticyWidget>(120, 560).SetData("12 / 40");
        var limits = Place<CapaticyInformaitonWidget>(120, 630);
        limits.SetData("12");
        var pocket = Place<PocketSlotWidget>(360, 700);
        pocket.SetItem(Veyra.Play.Inventory.Item.CreateTemp(210, 2, 0), null);
        pocket.SetSelected(true);
        Keep();
        // These pieces would otherwise stay in the later pictures. The list is finished with
        // ToArray before any element is changed.
        foreach (var element in UIManager.RootView.Walk()
            .Where(static element => element.Name.StartsWith("widget-", StringComparison.Ordinal)
            || element.Name is "canvas-LandscapeDisplay").ToArray())
            element.IsShown = false;

        MoneyManager.UpdateFromNetData(new WalletProto { MoneyList = { new MoneyProto { MoneyType = 1, Quantity = 500_00 } } });
        var body = MuiModelTool.ShowModel(ConfigEnum.Gender.Female, [], 720, 900);
        // The model has to be ready here, because its Result is used below for the mirror and for
        // the shop.
        Stage.Pass(body);
        var mirror = new Element();
        (mirror.Style.Position, mirror.Style.Left, mirror.Style.Width, mirror.Style.Height) = (Position.Absolute, 360, 720, 900);
        UIManager.RootView.Add(mirror);
        // The mirror hangs directly in the root view, so it is sent to the back to leave the
        // panels in front of the figure.
        mirror.SendToBack();
        body.Result!.ShowIn(mirror);
        var shop = Open<StoreClothingPanel>();
        // Only goods of pool 3 are offered. The number given to each is the count before it is
        // added, so it equals the good's index in the list.
        foreach (var row in ConfigLoader.ShopGoodMap.Values.Where(static row => row.randomPoolId == 3))
            StoreManager.Shop.Data.ShopGoodList.Add(new ShopGoodData(StoreManager.Shop.Data.ShopGoodList.Count, row));
        Stage.Pass(shop.SetShopInfo(body.Result.Body, Ware.OfShop(2)));
        // Each pair is a tab and a thing on it, both counted from zero. The last pair comes twice,
        // so the same thing is clicked again.
        foreach (var (tab, thing) in new[] { (0, 3), (0, 5), (1, 2), (2, 0), (2, 0) })
        {
            Click("btn-storeSlotNav", tab);
            Click("btn-storeSlot", thing);
        }
        Keep();
        Click("btn-purchase", 0);
        Keep();
        foreach (var panel in new[] { PanelEnum.StoreClothingResult, PanelEnum.StoreClothingDetail, PanelEnum.StoreClothing })
            Stage.Pass(UIManager.Close(panel));
        // Closing the panels doesn't take the mirror away, since it belongs to the root view and
        // not to a panel.
        mirror.Parent!.Remove(mirror);
        var garage = StoreManager.Garage.Data.Garages[1] = new GarageData(1, 1);
        // The kind serves as space, unique id and base id at once. The vehicle in space 5 is a
        // dead one.
        foreach (var (kind, isDead) in new[] { (2, false), (5, true), (8, false) })
            garage.Spaces[kind] = new PersonalVehicleInfo
                { UniqueId = (uint)kind, IsDead = isDead, BaseInfo = new VehicleBaseInfo { VehicleBaseId = kind } };
        // The end is set from the server's present time, so the match is still 19 seconds away
        // whenever this runs.
        StoreManager.MatchInfo.Op.ProcessNetData(new Veyra.Protocol.UserMatchData
            { State = new() { State = MatchStateProto.Ready, EndStamp = DayTimeManager.GetServerTimeSeconds() + 19 } });
        Stage.Pass(Open<RentVehiclePanel>().Choose(1, static () => { }));
        Click("btn-vehicleOption", 4);
        Keep();
        Stage.Pass(UIManager.Close(PanelEnum.RentVehicle));
        // For the garage, the vehicle in space 2 gets an addition, and space 3 gets an entry
        // without a vehicle.
        garage.Spaces[2]!.BaseInfo!.AppendixList.Add(10);
        garage.Spaces[3] = null;
        Stage.Pass(Open<GaragePanel>().SetGarageCfgId(1));
        Keep();
        Stage.Pass(UIManager.Close(PanelEnum.Garage));
        ServerList.Offer([new("Harbour", "http://127.0.0.1:1"), new("Old town", "http://127.0.0.1:2")]);
        Open<StartScreenPanel>();
        Open<ChooseServerPanel>();
        Keep();
        // Keep has been called six times, which makes three rows of two.
        return Sheet.Of(pictures, 2);

        void Keep()
        {
            // The wait lets the interface settle before the picture is read.
            Stage.Pass(1.5f);
            pictures.Add(Graphics.Read().Resized(960, 540));
        }
    }

    /// <summary>
    /// Reading Result of an unfinished task would block the thread, so the stage first has to see
    /// the task through.
    /// </summary>
    static T Open<T>() where T : Veyra.Base.Interface.UIPanel, new()
    {
        var opening = UIManager.Open<T>();
        Stage.Pass(opening);
        return opening.Result!;
    }

    /// <summary>
    /// The widget is placed on the root view by absolute coordinates and returned, so that the
    /// caller can fill it with data.
    /// </summary>
    static T Place<T>(float x, float y) where T : UIWidget, new()
    {
        var making = UIManager.CreateWidget<T>();
        Stage.Pass(making);
        var root = making.Result!.RootElement!;
        UIManager.RootView.Add(root);
        (root.Style.Position, root.Style.Left, root.Style.Top) = (Position.Absolute, x, y);
        return making.Result;
    }

    /// <summary>
    /// Calls the button's handler directly, without a pointer. The index counts the buttons of that
    /// name in the order of the walk, and ElementAt throws if there are too few. The short run
    /// afterwards gives the click time to take effect.
    /// </summary>
    static void Click(string button, int index)
    {
        UIManager.RootView.Walk().OfType<MButton>().Where(found => found.Name == button).ElementAt(index).onClick!();
        Stage.Run(0.3f);
    }
}
