namespace Veyra.Play.Wardrobe;

/// <summary>A line of the bill, with a tick for goods that are to be bought.</summary>
public sealed class StoreClothingResultWidget : UIWidget<StoreClothingResultWidgetView>
{
    public Ware Ware { get; private set; } = null!;

    public bool IsWanted => View.purchaseToggle.IsOn;

    public void Init(Ware ware, Action onChange)
    {
        Ware = ware;
        View.goodsLabel.Text = ware.Part!.name;
        View.goodsCostLabel.Written = $"{ware.Price / 100:N0}";
        View.purchaseToggle.onValueChanged += _ => onChange();
        new PartPicture(View.goodsImage).Show(ware.Part).Forget();
    }
}
