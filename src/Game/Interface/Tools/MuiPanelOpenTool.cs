/*
 * Connects events to panels: a lost connection can open the reconnect panel, a regained one closes
 * it, and a new item may bring up a tip. The constructor subscribes the handlers and Dispose takes
 * the same ones off again, so each instance must be disposed.
 */
using Engine;
using Veyra.Framework.Core;
using Veyra.Framework.Manager;
using Veyra.Framework.UI;
using Veyra.Gameplay.Config;
using Veyra.NetModule;

namespace Veyra.Gameplay.Modules.UI;

/// Opens and closes panels when something happens that is no panel's own business.
[StandIn("loot runs, and the panels that come with their features")]
public sealed partial class MuiPanelOpenTool : IDisposable
{
    public MuiPanelOpenTool()
    {
        EventManager.Subscribe(EventId.ConnectionLost, OnOpenReconnectPanel);
        EventManager.Subscribe(EventId.ConnectionSuccess, OnCloseReconnectPanel);
        EventManager.Subscribe<int, int>(EventId.AddItem, ShowGetItem);
    }

    public void Dispose()
    {
        // The handlers are static and would go on opening panels after this object is gone; a
        // second instance would then have them run twice.
        EventManager.Unsubscribe(EventId.ConnectionLost, OnOpenReconnectPanel);
        EventManager.Unsubscribe(EventId.ConnectionSuccess, OnCloseReconnectPanel);
        EventManager.Unsubscribe<int, int>(EventId.AddItem, ShowGetItem);
    }

    static void OnOpenReconnectPanel()
    {
        if (!NetManager._isPushSystem && !NetManager.CheckIsLogin())
            UIManager.Open<ReconnectPanel>().Forget();
    }

    /// Not what he brings along, and no ammunition, of which there is much.
    static void ShowGetItem(int itemId, int num)
    {
        if (Define.isGameInitialized && !IsAmmunition(itemId))
            Show().Forget();

        // The item is handed over once the panel is open; if Open gives null, the tip is dropped.
        async Task Show() => (await UIManager.Open<HudNewItemTipPanel>())?.SetGetItem(itemId, num);
    }

    /// <summary>
    /// A row in ItemBaseMap decides alone, even if ItemMap calls the item a bullet. An id found in
    /// neither map isn't ammunition and gets its tip.
    /// </summary>
    static bool IsAmmunition(int itemId) => ConfigLoader.ItemBaseMap.TryGetValue(itemId, out var row)
        ? row.itemFlags.Contains(ConfigConst.GameplayFlag.ENTITY_ITEM_EQUIP_WEAPON_AMMO)
        : ConfigLoader.ItemMap.TryGetValue(itemId, out var old) && old.showItemType.Contains(ConfigEnum.ShowItemType.Bullet);

    static void OnCloseReconnectPanel() => UIManager.Close(PanelEnum.Reconnect).Forget();
}
