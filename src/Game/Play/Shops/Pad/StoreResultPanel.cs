namespace Veyra.Play.Shops;

/// <summary>Shows the order before the player pays.</summary>
public sealed class StoreResultPanel : UIPanel<StoreResultView>
{
    readonly List<StoreResultWidget> lines = [];
    (ShopGoodData Good, int Count)[] order = [];

    public async Task SetOrderInfo((ShopGoodData Good, int Count)[] order)
    {
        this.order = order;
        MuiUtil.ClearWidgets(lines);
        View.totalCostLabel.Written = Prices.Show(order.Sum(static line => line.Good.Price * line.Count));
        foreach (var (good, count) in order)
            if (await UIManager.CreateWidget<StoreResultWidget>() is { } line && HasView)
            {
                line.SetInfo(good, count);
                lines.Add(line);
                View.goodsScrollView.AddElement(line.RootElement!);
            }
    }

    protected override Task OnOpen()
    {
        View.closeButton.onClick = View.closePopButton.onClick = () => UIManager.Close(this).Forget();
        View.confirmButton.onClick = () => Confirm().Forget();
        return Task.CompletedTask;
    }

    protected override void OnClear() => MuiUtil.ClearWidgets(lines);

    /// <summary>
    /// Pays for the order. If it is refused, a message shows the reason, and the player sees the shop again, where the goods may have
    /// changed.
    /// </summary>
    async Task Confirm()
    {
        View.confirmButton.IsEnabled = false;
        var isBought = await StoreManager.Shop.Op.Buy(order);
        if (HasView)
            UIManager.Close(this).Forget();
        if (!isBought)
            return;
        MuiUtil.ShowNotification("#购买成功", true);
        MuiPadTool.TryClosePad().Forget();
    }
}
