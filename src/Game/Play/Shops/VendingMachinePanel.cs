/*
 * Runs one purchase at a vending machine. Open creates the panel unshown, passes in the machine
 * and the shop through Stand and only then shows it, because OnShow reads both. OnShow points the
 * camera and loads the goods, ShowGoods lists them and unlocks the button, and Buy pays and
 * leaves. The price is taken from the first good in the list.
 */
using Veyra.Config;
using Item = Veyra.Play.Inventory.Item;

namespace Veyra.Play.Shops;

/// <summary>Sells a random item from a vending machine for a fixed price. Shows all items that the machine may give.</summary>
public sealed class VendingMachinePanel : ServedPanel<VendingMachineView>
{
    const float ClickPause = 1;

    readonly List<InventorySlotWidget> items = [];
    NetObject? thing;
    Shop? shop;

    static List<ShopGoodData> Goods => StoreManager.Shop.Data.ShopGoodList;

    internal static async Task Open(NetObject thing, Shop shop)
    {
        if (await UIManager.Open<VendingMachinePanel>(showPanel: false) is not { } panel)
            return;
        panel.Stand(thing, shop);
        await UIManager.Show(PanelEnum.VendingMachine);
    }

    internal void Stand(NetObject thing, Shop shop) => (this.thing, this.shop) = (thing, shop);

    protected override Task OnOpen()
    {
        View.availableItemScrollView.LayInRows();
        View.buyButton.SetClickInterval(ClickPause);
        // Stays disabled until ShowGoods has found at least one good, so a click during loading
        // buys nothing.
        View.buyButton.IsEnabled = false;
        View.buyButton.onClick = () => Buy().Forget();
        return UIManager.PreloadWidget<InventorySlotWidget>();
    }

    protected override async Task OnShow()
    {
        // Begin is tested last, so no visit starts without a machine and a shop. Visit is used
        // below only after Begin has returned true.
        if (thing.Alive() is not { } machine || shop == null || !Begin("#自动售货机"))
            return;
        // The camera looks from the front and slightly from the side, so that the machine is visible next to the texts.
        var (ahead, aside) = (machine.Transform.Forward, machine.Transform.Right);
        // The camera aims 0.75 m beside the machine, which moves the machine away from the centre
        // of the picture. The eye is 1.05 + 0.35 = 1.4 m above the machine's position and looks
        // slightly down.
        var middle = machine.Transform.Position + new Vector3(0, 1.05f, 0) - aside * 0.75f;
        var toEye = ahead * 2.4f + new Vector3(0, 0.35f, 0);
        Visit!.Film(middle + toEye, Angles.Looking(Vector3.Normalize(-toEye), Vector3.UnitY));
        View.titleLabelPro.value = shop.name;
        // Without an entity, Data.Entity becomes 0, so the later purchase goes out as a global
        // request with the shop's ID.
        await StoreManager.Shop.Op.GetGlobalShopData(shop.id);
        if (HasView)
            ShowGoods();
    }

    /// <summary>Shows the possible items, beginning with the highest quality.</summary>
    internal void ShowGoods()
    {
        View.costLabelPro.value = Goods.Count == 0 ? "" : Prices.Show(Goods[0].Price);
        View.buyButton.IsEnabled = Goods.Count > 0;
        // Sorts only the display; Goods keeps its order, so Goods[0] still gives the price.
        foreach (var good in Goods.OrderByDescending(static good => MuiUtil.GetItemQuality(good.ItemId)))
        {
            var widget = UIManager.CreateWidgetSync<InventorySlotWidget>()!;
            widget.SetItemData(Item.CreateTemp(good.ItemId, 1, -1)!);
            items.Add(widget);
            View.availableItemScrollView.AddElement(widget.RootElement!);
        }
    }

    protected override void OnClear() => MuiUtil.ClearWidgets(items);

    async Task Buy()
    {
        // The order sent is empty, so Op.Buy has no lines from which to check the money. That
        // check must therefore happen here.
        if (Goods.Count == 0 || !Payment.IsCovered(Goods[0].Price) || !await StoreManager.Shop.Op.Buy())
            return;
        AudioManager.Play3DAudioAt("UI_Event_VendingMachine_AfterBuy", thing.Alive()?.Object);
        MuiUtil.ShowNotification("#购买成功", true);
        // The panel may have been closed while the server was answering.
        if (isOpen)
            Leave();
    }
}
