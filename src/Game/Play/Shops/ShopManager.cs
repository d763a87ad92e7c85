using System.Globalization;
using Veyra.Config;
using Flag = Veyra.Config.ConfigConst.GameplayFlag;

namespace Veyra.Play.Shops;

/// Leads from a thing at which one buys to the screen for its kind of shop.
public sealed class ShopManager : BaseManager<ShopManager>
{
    protected override Task OnInit()
    {
        Listen(StoreEvents.UseShopThing, static thing => Use(thing).Forget());
        return Task.CompletedTask;
    }

    static Task Use(NetObject thing)
    {
        if (!int.TryParse(thing.Data?.EditorInfoData?.EditorGuid, CultureInfo.InvariantCulture, out var row)
            || !ConfigLoader.ShopCompMap.TryGetValue(row, out var place) || !ConfigLoader.ShopMap.TryGetValue(place.shopId, out var shop))
        {
            MLog.Error?.Log(LogModule.Shop + $"{thing.Object.Name} belongs to no shop");
            return Task.CompletedTask;
        }
        return shop.shopType switch
        {
            // What comes in many kinds is ordered on the pad.
            _ when shop.tabs.Count > 0 => StoreDefaultPanel.Open(thing.NetId, shop),
            ConfigEnum.ShopType.VendingMachine => VendingMachinePanel.Open(thing, shop),
            ConfigEnum.ShopType.WeaponShop => ShelfPanel.Open<WeaponStorePanel>(PanelEnum.WeaponStore, thing, shop),
            ConfigEnum.ShopType.Hospital => Heal(thing, shop),
            // One is heard there, and pays nothing.
            ConfigEnum.ShopType.TownHall => Task.CompletedTask,
            _ => ShelfPanel.Open<CafePanel>(PanelEnum.Cafe, thing, shop),
        };
    }

    /// One key: he pays and is well. Who is well already keeps his money.
    static async Task Heal(NetObject thing, Shop shop)
    {
        if (DataManager.Player?.GASData?.Attributes is { } body && body.TryGetValue(Flag.GAS_ATTRIBUTE_UNIT_COMBAT_HEALTH_CURRENT, out var health)
            && body.TryGetValue(Flag.GAS_ATTRIBUTE_UNIT_COMBAT_HEALTH_MAX, out var most) && health.CurrentValue >= most.CurrentValue)
        {
            MuiUtil.ShowNotification("#你很健康", true);
            return;
        }
        await StoreManager.Shop.Op.GetGlobalShopData(shop.id, thing.NetId);
        if (StoreManager.Shop.Data.ShopGoodList is [var help, ..] && await StoreManager.Shop.Op.Buy((help, 1)))
            MuiUtil.ShowNotification("#你好多了", true);
    }
}
