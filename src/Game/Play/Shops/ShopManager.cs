/*
 * Turns the use of a shop object in the world into the matching panel or service. OnInit
 * subscribes to the event, and Use then goes through two config tables, from the object's editor
 * ID to a place and from the place to its shop. Hospitals get no panel: Heal loads the goods and
 * buys the first one directly.
 */
using System.Globalization;
using Veyra.Config;
using Flag = Veyra.Config.ConfigConst.GameplayFlag;

namespace Veyra.Play.Shops;

/// <summary>Opens the panel that belongs to an object where the player can shop.</summary>
public sealed class ShopManager : BaseManager<ShopManager>
{
    protected override Task OnInit()
    {
        Listen(StoreEvents.UseShopThing, static thing => Use(thing).Forget());
        return Task.CompletedTask;
    }

    static Task Use(NetObject thing)
    {
        // A missing Data or EditorInfoData yields null, which TryParse rejects, so such an object
        // ends at the log line just like one with an unknown row.
        if (!int.TryParse(thing.Data?.EditorInfoData?.EditorGuid, CultureInfo.InvariantCulture, out var row)
            || !ConfigLoader.ShopCompMap.TryGetValue(row, out var place) || !ConfigLoader.ShopMap.TryGetValue(place.shopId, out var shop))
        {
            MLog.Error?.Log(LogModule.Shop + $"{thing.Object.Name} belongs to no shop");
            return Task.CompletedTask;
        }
        // The arms are tested from top to bottom, so a WeaponShop with two tabs opens the tablet
        // and not the wall. Types without an arm of their own open the cafe panel.
        return shop.shopType switch
        {
            // Shops with several categories use the tablet.
            _ when shop.tabs.Count > 0 => StoreDefaultPanel.Open(thing.NetId, shop),
            ConfigEnum.ShopType.VendingMachine => VendingMachinePanel.Open(thing, shop),
            ConfigEnum.ShopType.WeaponShop => ShelfPanel.Open<WeaponStorePanel>(PanelEnum.WeaponStore, thing, shop),
            ConfigEnum.ShopType.Hospital => Heal(thing, shop),
            // At the town hall, the player gets information and buys nothing.
            ConfigEnum.ShopType.TownHall => Task.CompletedTask,
            _ => ShelfPanel.Open<CafePanel>(PanelEnum.Cafe, thing, shop),
        };
    }

    /// <summary>Heals the player for a fee. Healthy players aren't charged.</summary>
    static async Task Heal(NetObject thing, Shop shop)
    {
        // If either attribute is missing, the check fails and the treatment is bought.
        if (DataManager.Player?.GASData?.Attributes is { } body
            && body.TryGetValue(Flag.GAS_ATTRIBUTE_UNIT_COMBAT_HEALTH_CURRENT, out var health)
            && body.TryGetValue(Flag.GAS_ATTRIBUTE_UNIT_COMBAT_HEALTH_MAX, out var most) && health.CurrentValue >= most.CurrentValue)
        {
            MuiUtil.ShowNotification("#你很健康", true);
            return;
        }
        // Must come before Buy, which takes the shop and entity from the data that this call sets.
        // After a failed load the list is empty, so the pattern below doesn't match and nothing is
        // charged.
        await StoreManager.Shop.Op.GetGlobalShopData(shop.id, thing.NetId);
        if (StoreManager.Shop.Data.ShopGoodList is [var help, ..] && await StoreManager.Shop.Op.Buy((help, 1)))
            MuiUtil.ShowNotification("#你好多了", true);
    }
}
