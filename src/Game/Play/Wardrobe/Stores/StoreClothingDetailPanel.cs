using System.Globalization;

namespace Veyra.Play.Wardrobe;

/// What all that is chosen costs, and the ways to pay it or to begin anew.
public sealed class StoreClothingDetailPanel : UIPanel<StoreClothingDetailView>
{
    /// The shop beside it takes care of that.
    public override bool GoBack() => false;

    public void Init(Action purchase, Action reset) => (View.purchaseButton.onClick, View.refreshButton.onClick) = (purchase, reset);

    /// In hundredths.
    public void ShowCurrentCost(long cost)
    {
        View.totalDueLabel.Written = (cost / 100m).ToString("N2", CultureInfo.InvariantCulture);
        View.purchaseButton.IsEnabled = View.refreshButton.IsEnabled = cost > 0;
    }
}
