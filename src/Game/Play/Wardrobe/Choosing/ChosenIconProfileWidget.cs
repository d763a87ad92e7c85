using Veyra.Config;

namespace Veyra.Play.Wardrobe;

/// <summary>Shows an item in the player's hand, and whether it will be used.</summary>
public sealed class ChosenIconProfileWidget : UIWidget<ChosenIconProfileWidgetView>
{
    /// <summary>Shows the item. Has no effect if there is no item or its table row is missing.</summary>
    public void SetData(HoldData holdData)
    {
        if (holdData.NormalItem is not { } thing || !ConfigLoader.ItemMap.TryGetValue(thing.PropId, out var row))
            return;
        View.chosenIconNameLabel.Text = row.name;
        View.chosenIconNumberLabel.Text = $"x{thing.Quantity}";
        MuiUtil.ShowPicture(View.chosenIconDisplayImage, row.icon).Forget();
    }
}
