/*
 * Draws one ware in the clothes grid, showing either its price or the owned mark, and passes
 * clicks on to the caller with that ware.
 */
namespace Veyra.Play.Wardrobe;

/// <summary>A piece of clothing that can be added to the outfit.</summary>
public sealed class StoreClothingSlotWidget : UIWidget<StoreClothingSlotWidgetView>
{
    PartPicture picture = null!;

    public void RefreshPartInfo(Ware ware, bool isChosen, Action<Ware> onClick)
    {
        // Assigned, not added, so a slot refreshed with another ware no longer reports the earlier
        // one.
        View.storeSlotButton.onClick = () => onClick(ware);
        View.storeSlotButton.selected = isChosen;
        View.itemNameLabel.Text = ware.Part!.name;
        View.priceLabel.Written = $"{ware.Price / 100:N0}";
        View.priceLabel.IsShown = View.dollarImage.IsShown = !ware.IsOwned;
        View.ownedVector.IsShown = ware.IsOwned;
        picture.Show(ware.Part).Forget();
    }

    protected override Task OnCreate()
    {
        picture = new PartPicture(View.itemImage);
        return Task.CompletedTask;
    }
}
