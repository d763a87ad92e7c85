using Veyra.Config;

namespace Veyra.Play.Wardrobe;

/// A thing in the hand, and whether it is to be used.
public sealed class ChosenIconProfileWidget : UIWidget<ChosenIconProfileWidgetView>
{
    /// What isn't a thing, or has no row, changes nothing.
    public void SetData(HoldData holdData)
    {
        if (holdData.NormalItem is not { } thing || !ConfigLoader.ItemMap.TryGetValue(thing.PropId, out var row))
            return;
        View.chosenIconNameLabel.Text = row.name;
        View.chosenIconNumberLabel.Text = $"x{thing.Quantity}";
        MuiUtil.ShowPicture(View.chosenIconDisplayImage, row.icon).Forget();
    }
}
