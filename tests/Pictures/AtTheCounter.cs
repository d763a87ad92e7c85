using Engine.Interface;
using PicturesTests.Walking;
using Veyra.Config;
using Veyra.Protocol;

namespace PicturesTests;

/// <summary>The goods of a shop's counter with one of them chosen, and the player's items that the shop buys.</summary>
public class AtTheCounter : CoursePicture
{
    protected virtual bool IsSelling => false;

    protected override Picture Take()
    {
        Camera.Object.DestroyNow();
        TestGround.Enter(content, new Vector3(0, 0.02f, -8));
        TestGround.WaitFor(PlayHud.Open());
        MoneyManager.UpdateFromNetData(new WalletProto { MoneyList = { new MoneyProto { MoneyType = 1, Quantity = 12_50 } } });
        StoreManager.Backpack.Op.UpdateFromNetData(
            Finds.Bag((202, 2), (201, 6), (203, 1), (205, 3), (209, 1), (210, 1), (211, 1), (212, 2)));
        var opening = UIManager.Open<SupplyStorePanel>(showPanel: false);
        TestGround.WaitFor(opening);
        opening.Result!.OpenSelling = IsSelling;
        TestGround.WaitFor(UIManager.Show(PanelEnum.SupplyStore));
        // The goods come from the table, because there is no server.
        foreach (var row in ConfigLoader.ShopGoodMap.Values.Where(static row => row.randomPoolId == 33))
            StoreManager.Shop.Data.ShopGoodList.Add(new ShopGoodData(StoreManager.Shop.Data.ShopGoodList.Count, row));
        opening.Result.ShowGoods();
        TestGround.Hold("", 2, Roots.Update);
        return Graphics.Read();
    }
}

public class SellingAtTheCounter : AtTheCounter
{
    protected override bool IsSelling => true;
}
