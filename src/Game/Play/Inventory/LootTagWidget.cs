namespace Veyra.Play.Inventory;

/// <summary>A fact about a found item, in a colour that shows how rare that is.</summary>
public sealed class LootTagWidget : UIWidget<LootTagWidgetView>
{
    public void SetItemInfo(string name, string value, string colour)
    {
        View.lableLabelPro.value = name;
        View.signatureLabelPro.value = value;
        View.signatureLabelPro.IsShown = value != "";
        View.lootTagWidget.SetClass(colour, true);
    }
}
