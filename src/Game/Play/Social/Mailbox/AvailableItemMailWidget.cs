namespace Veyra.Play.Social.Mailbox;

/// <summary>An item that is attached to a mail, in the colour of its quality.</summary>
public sealed class AvailableItemMailWidget : UIWidget<AvailableItemMailWidgetView>
{
    const int Qualities = 8;

    /// <summary>Shows an item. Null and unknown items hide the widget.</summary>
    public void SetItemId(MailItemClient? item)
    {
        var icon = item == null ? null : MuiUtil.GetItemIcon(item.Value.ItemId);
        RootElement!.IsShown = icon != null;
        if (icon == null)
            return;
        var quality = MuiUtil.GetItemQuality(item!.Value.ItemId);
        for (var i = 0; i < Qualities; i++)
            View.availableItemMailWidget.SetClass($"rarity{i}", i == quality);
        View.countLabelPro.value = $"×{item.Value.Count}";
        MuiUtil.ShowPicture(View.itemImage, icon).Forget();
    }
}
