/*
 * Opens four panels in turn over the HUD, fills them with made-up records, and photographs each. A
 * panel is closed before the next one opens, so that they don't cover each other; the map comes
 * last and stays open. The pictures stand in one column.
 */
using PicturesTests.Walking;
using Veyra.Config;
using Veyra.Protocol;

namespace PicturesTests;

/// <summary>The homes for sale in Poplar Street, the player's two homes, and the map with one of them.</summary>
public class HomeScreens : CoursePicture
{
    protected override Picture Take()
    {
        TestGround.Enter(content, new Vector3(0, 0.02f, -8));
        TestGround.WaitFor(PlayHud.Open());
        TestGround.WaitFor(Veyra.Base.Authored.FlagData.Init());
        // Houses 2 and 6 are the ones that the panel of owned homes is given further down, so the
        // two places have to agree.
        StoreManager.UserData_Update(new UserDataProto { ResidenceInfo = new ResidenceCompProto
            { HouseList = { new OwnedHouseProto { HouseId = 2 }, new OwnedHouseProto { HouseId = 6 } } } });
        MoneyManager.UpdateFromNetData(new WalletProto { MoneyList = { new MoneyProto { MoneyType = 1, Quantity = 320_000 } } });
        // The panel takes a plot, not a house. The plot is found through house 4, which the player
        // doesn't own.
        var plot = ConfigLoader.HouseMap[4].plotId;
        var store = UIManager.Open<PropertyStorePanel>();
        TestGround.WaitFor(store);
        store.Result!.Init(plot);
        var moments = new List<Picture> { See() };
        TestGround.WaitFor(UIManager.Close(PanelEnum.PropertyStore));
        var own = UIManager.Open<PropertyStoreSwitchPanel>();
        TestGround.WaitFor(own);
        own.Result!.Init([2, 6]);
        moments.Add(See());
        TestGround.WaitFor(UIManager.Close(PanelEnum.PropertyStoreSwitch));
        // Two of the 40 cells are filled: one piece of item 210 and three of item 101.
        StoreManager.UserData_Update(new UserDataProto { BackpackInfo = new BackpackProto { MaxSize = 40, BackCellList =
            { Cell(0, 210, 1), Cell(1, 101, 3) } } });
        var shelf = UIManager.Open<PlaceTreasurePanel>();
        TestGround.WaitFor(shelf);
        // The same item is in the list and on the first point, while the second point gets none,
        // so the picture has a taken and a free place.
        var put = new PlaceItemProto { ItemId = 202, UniqueId = 1 };
        shelf.Result!.Fill(new GetAllPlaceRes
            { ItemList = { put }, PointList = { new PointProto { Entity = 1, NowItem = put }, new PointProto { Entity = 2 } } });
        moments.Add(See());
        TestGround.WaitFor(UIManager.Close(PanelEnum.PlaceTreasure));
        var map = UIManager.Open<MapPanel>();
        TestGround.WaitFor(map);
        EventManager.SendEvent(MapEvents.MapSelectType, 3, 1, false);
        moments.Add(See());
        return Sheet.Of(moments, 1);

        static BackpackCellProto Cell(int index, int item, int count) => new()
            { CellIndex = index, ItemInfo = new ItemProto { Item = new NormalItemProto { PropId = item, Quantity = count } } };

        static Picture See()
        {
            Stage.Pass(0.8f);
            return Graphics.Read();
        }
    }
}
