using PicturesTests.Walking;
using Veyra.Config;
using Veyra.Protocol;

namespace PicturesTests;

/// What is for sale in Poplar Street, the player's two homes, and the map with one of them.
public class HomeScreens : CoursePicture
{
    protected override Picture Take()
    {
        TestGround.Enter(content, new Vector3(0, 0.02f, -8));
        TestGround.WaitFor(PlayHud.Open());
        StoreManager.UserData_Update(new UserDataProto { ResidenceInfo = new ResidenceCompProto
            { HouseList = { new OwnedHouseProto { HouseId = 2 }, new OwnedHouseProto { HouseId = 6 } } } });
        MoneyManager.UpdateFromNetData(new WalletProto { MoneyList = { new MoneyProto { MoneyType = 1, Quantity = 320_000 } } });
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
        var map = UIManager.Open<MapPanel>();
        TestGround.WaitFor(map);
        EventManager.SendEvent(MapEvents.MapSelectType, 3, 1, false);
        moments.Add(See());
        return Sheet.Of(moments, 1);

        static Picture See()
        {
            Stage.Pass(0.8f);
            return Graphics.Read();
        }
    }
}
