/*
 * Turns the selection into a bill whose lines can be ticked. SetPartList adds a line for each
 * ware, and ShowTotal runs again whenever a tick changes, to update the sum and the confirm
 * button. Buy then orders the ticked lines one at a time and closes the panel.
 */
using System.Globalization;

namespace Veyra.Play.Wardrobe;

/// <summary>Lists the selected clothes. The player buys those that are ticked.</summary>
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
        // Ticked lines of 1250 and 800 give 2050, shown as 20.50; the undivided 2050 is compared
        // with the player's cash.
        var total = lines.Where(static line => line.IsWanted).Sum(static line => line.Ware.Price);
        View.totalCostLabel.Written = (total / 100m).ToString("N2", CultureInfo.InvariantCulture);
        View.confirmButton.IsEnabled = total > 0 && total <= Inventory.MoneyManager.GetMoney(Config.ConfigEnum.MoneyType.Cash);
    }

    /// <summary>Buys the goods one after another, until one is refused.</summary>
    async Task Buy()
    {
        View.confirmButton.IsEnabled = false;
        // The array fixes the order list before the first await, so later tick changes don't alter
        // it. Goods bought before a refusal aren't returned.
        foreach (var line in lines.Where(static line => line.IsWanted).ToArray())
            if (!await StoreManager.Shop.Op.Buy((line.Ware.Good!, 1)))
                break;
        // The panel may have been closed while a purchase was awaited.
        if (isOpen)
            UIManager.Close(this).Forget();
    }
}
