using System.Globalization;

namespace Veyra.Play.Wardrobe;

/// The bill. He buys what is ticked on it.
public sealed class StoreClothingResultPanel : UIPanel<StoreClothingResultView>
{
    readonly List<StoreClothingResultWidget> lines = [];

    public void SetPartList(IEnumerable<Ware> wares)
    {
        foreach (var ware in wares)
        {
            if (UIManager.CreateWidgetSync<StoreClothingResultWidget>() is not { } line)
                continue;
            line.Init(ware, ShowTotal);
            View.goodsScrollView.AddElement(line.RootElement!);
            lines.Add(line);
        }
        ShowTotal();
    }

    protected override Task OnOpen()
    {
        View.closeButton.onClick = View.closePopButton.onClick = () => UIManager.Close(this).Forget();
        View.confirmButton.onClick = () => Buy().Forget();
        return UIManager.PreloadWidget(WidgetEnum.StoreClothingResultWidget);
    }

    protected override void OnClear() => MuiUtil.ClearWidgets(lines);

    void ShowTotal()
    {
        var total = lines.Where(static line => line.IsWanted).Sum(static line => line.Ware.Price);
        View.totalCostLabel.Written = (total / 100m).ToString("N2", CultureInfo.InvariantCulture);
        View.confirmButton.IsEnabled = total > 0 && total <= Inventory.MoneyManager.GetMoney(Config.ConfigEnum.MoneyType.Cash);
    }

    /// One after the other, until something is refused.
    async Task Buy()
    {
        View.confirmButton.IsEnabled = false;
        foreach (var line in lines.Where(static line => line.IsWanted).ToArray())
            if (!await StoreManager.Shop.Op.Buy((line.Ware.Good!, 1)))
                break;
        if (isOpen)
            UIManager.Close(this).Forget();
    }
}
