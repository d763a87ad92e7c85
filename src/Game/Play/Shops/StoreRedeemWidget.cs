using Veyra.Config;

namespace Veyra.Play.Shops;

/// <summary>Shows the items that a good costs in addition to money, and the button that hands them over.</summary>
public sealed class StoreRedeemWidget : UIWidget<StoreRedeemWidgetView>
{
    const float ClickPause = 1;

    readonly List<InventorySlotWidget> slots = [];
    Action? onClick;

    public enum RedeemType { OutfitStore, SalonStore }

    public void Open(RedeemType redeemType, int goodId, Action onClick)
    {
        SetButtonText(redeemType == RedeemType.SalonStore ? "#兑换" : "#兑换并购买");
        var costs = ConfigLoader.ShopGoodMap[goodId].costId;
        View.priceAmountLabel.text = $"{ConfigLoader.CostMap[costs[0]].coinCount / 100:N0}";
        SetCostList(costs, onClick);
    }

    public void SetButtonText(string text) => View.redeemLabelPro.value = text;

    /// <summary>
    /// Shows the items that these rows of the table Cost require; amounts of money are left out. The button is enabled if the player has
    /// enough of each item.
    /// </summary>
    public void SetCostList(IEnumerable<int> costs, Action onClick)
    {
        this.onClick = onClick;
        var things = costs.Select(static id => ConfigLoader.CostMap[id])
            .Where(static cost => cost.costType == ConfigEnum.AnythingFlowType.Item).ToArray();
        while (slots.Count < things.Length)
        {
            slots.Add(UIManager.CreateWidgetSync<InventorySlotWidget>()!);
            View.redeemScrollView.AddElement(slots[^1].RootElement!);
        }
        for (var i = 0; i < slots.Count; i++)
        {
            slots[i].RootElement!.IsShown = i < things.Length;
            if (i < things.Length)
                slots[i].SetItemData(things[i].cfgId, Owned(things[i]), things[i].count);
        }
        View.redeemButton.IsEnabled = things.All(static thing => Owned(thing) >= thing.count);
    }

    protected override Task OnCreate()
    {
        View.redeemButton.SetClickInterval(ClickPause);
        View.redeemButton.onClick = () => onClick?.Invoke();
        return UIManager.PreloadWidget<InventorySlotWidget>();
    }

    protected override void OnClear()
    {
        onClick = null;
        MuiUtil.ClearWidgets(slots);
    }

    static int Owned(Cost thing) => StoreManager.Backpack.Data.GetItemAmount(thing.cfgId);
}
