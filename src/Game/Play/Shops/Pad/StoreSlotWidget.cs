using Engine.Interface;

namespace Veyra.Play.Shops;

/// <summary>A good in the shop on the tablet.</summary>
public sealed class StoreSlotWidget : UIWidget<StoreSlotWidgetView>
{
    int index;

    public Action<int>? Clicked { get; set; }

    public void SetInfo(ShopGoodData good, int left, int index, bool isSelected)
    {
        this.index = index;
        View.priceLabel.Written = Prices.Show(good.Price);
        View.stockGroup.Style.Display = good.AllNum < ShopRules.Plenty ? Display.Flex : Display.None;
        View.currentLabelPro.value = $"{left}";
        View.maxLabel.Written = $"/{good.AllNum}";
        View.soldOutGroup.Style.Display = left > 0 ? Display.None : Display.Flex;
        View.storeSlotButton.SetClass("selected", isSelected);
        View.storeSlotButton.SetClass("soldOut", left <= 0);
        MuiUtil.ShowPicture(View.itemImage, MuiUtil.GetItemIcon(good.ItemId)).Forget();
    }

    protected override Task OnCreate()
    {
        View.storeSlotButton.onClick = () => Clicked?.Invoke(index);
        return Task.CompletedTask;
    }

    protected override void OnClear() => Clicked = null;
}
