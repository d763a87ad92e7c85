/*
 * Compares the backpack's amount with what the recipe needs for the number of products, and
 * colours the figures to match. ManufacturePanel fills it again after each change.
 */
using Veyra.Config;

namespace Veyra.Play.Inventory;

/// <summary>A material of a recipe, with the amounts owned and required.</summary>
public sealed class MaterialSoltWidget : UIWidget<MaterialSoltWidgetView>
{
    static readonly Color enough = ColorEx.FromHex("#FFFFFF"), tooFew = ColorEx.FromHex("#FF5C4D");

    public void Init((int Item, int Count) material, int amount)
    {
        // A count of 3 for 4 products needs 12; the need is at least 1, even for a count of 0.
        var (have, need) = (StoreManager.Backpack.Data.GetItemAmount(material.Item), Math.Max(material.Count * amount, 1));
        View.materialNameLabel.text = ConfigLoader.ItemBaseMap.GetValueOrDefault(material.Item)?.displayName ?? "";
        View.materialNumberLabelPro.value = $"{have}/{need}";
        View.materialNumberLabelPro.SetTextColor(have < need ? tooFew : enough);
        MuiUtil.ShowPicture(View.materialSoltImage, MuiUtil.GetItemIcon(material.Item)).Forget();
    }
}
