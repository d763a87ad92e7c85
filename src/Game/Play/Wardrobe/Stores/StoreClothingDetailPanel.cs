using System.Globalization;

namespace Veyra.Play.Wardrobe;

/// <summary>Shows the total price of the selected clothes, with buttons to buy them or to start again.</summary>
public sealed class StoreClothingDetailPanel : UIPanel<StoreClothingDetailView>
{
    /// <summary>Escape is handled by the shop's main panel.</summary>
    public override bool GoBack() => false;

    public void Init(Action purchase, Action reset) => (View.purchaseButton.onClick, View.refreshButton.onClick) = (purchase, reset);

    /// <summary>Shows the total price in hundredths of a yuan.</summary>
    public void ShowCurrentCost(long cost)
    {
        View.totalDueLabel.Written = (cost / 100m).ToString("N2", CultureInfo.InvariantCulture);
        View.purchaseButton.IsEnabled = View.refreshButton.IsEnabled = cost > 0;
    }
}
