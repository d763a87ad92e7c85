using Engine.Interface;

namespace Veyra.Play.Inventory;

/// One fact about a find, with a colour that says how rare that is.
public sealed class LootTagWidget : UIWidget<LootTagWidgetView>
{
    public void SetItemInfo(string name, string value, string colour)
    {
        View.lableLabelPro.value = name;
        View.signatureLabelPro.value = value;
        View.signatureLabelPro.Style.Display = value == "" ? Display.None : Display.Flex;
        View.lootTagWidget.SetClass(colour, true);
    }
}
