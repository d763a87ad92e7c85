/*
 * Displays one Ware in the grid of LooksStorePanel. OnCreate prepares the picture and the click
 * handler once, and SetItemData then fills the same widget again whenever the grid binds it to a
 * good.
 */
namespace Veyra.Play.Wardrobe;

/// <summary>A good with its picture and price, and a mark if the player owns or wears it.</summary>
public sealed class OutfitStoreSlotWidget : UIWidget<OutfitStoreSlotWidgetView>
{
    PartPicture picture = null!;
    Ware ware = null!;

    public Action<Ware>? Clicked { get; set; }

    public void SetItemData(Ware ware, bool isSelected, bool isLocked)
    {
        this.ware = ware;
        View.clothingNameLabelPro.value = ware.Part?.name ?? "#不戴";
        // Price counts hundredths of the displayed unit, so 12300 appears as 123.
        View.itemPriceLabelPro.value = $"{ware.Price / 100:N0}";
        picture.Show(ware.Part).Forget();
        var (button, isOwned) = (View.clothingSlotButton, ware.IsOwned);
        button.SetClass("selected", isSelected);
        // The entry for wearing nothing has no Part and never gets this mark.
        button.SetClass("owned", isOwned && !ware.IsWorn && ware.Part != null);
        button.SetClass("wearing", ware.IsWorn);
        button.SetClass("dear", !ware.IsAffordable);
        button.SetClass("priced", ware.Price > 0 && !isOwned && !ware.IsWorn);
        View.redeemImage.IsShown = isLocked;
    }

    protected override Task OnCreate()
    {
        picture = new PartPicture(View.clothingImage);
        // Reads the field at the time of the click, so it reports the good bound last.
        View.clothingSlotButton.onClick = () => Clicked?.Invoke(ware);
        return Task.CompletedTask;
    }

    protected override void OnClear() => Clicked = null;
}
