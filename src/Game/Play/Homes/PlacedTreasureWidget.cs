using Veyra.Config;

namespace Veyra.Play.Homes;

/// <summary>A found item in the bag or on a shelf.</summary>
public sealed class PlacedTreasureWidget : UIWidget<PlacedTreasureWidgetView>
{
    /// <summary>Shows an item. Without an action, the button is disabled.</summary>
    public void SetInfo(int item, int count, Action? use)
    {
        var name = ConfigLoader.ItemBaseMap.GetValueOrDefault(item)?.displayName ?? "";
        View.nameLabel.text = count > 1 ? Phrase.Of("{0} × {1}", Phrase.Of(name.TrimStart('#')), count) : name;
        MuiUtil.ShowPicture(View.iconImage, MuiUtil.GetItemIcon(item)).Forget();
        View.treasureButton.IsEnabled = use != null;
        View.treasureButton.onClick = use;
    }
}
