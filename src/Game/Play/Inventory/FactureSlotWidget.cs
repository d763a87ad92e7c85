using Engine.Interface;

namespace Veyra.Play.Inventory;

/// Something that can be made. A mark tells that the player has all that it takes.
public sealed class FactureSlotWidget : UIWidget<FactureSlotWidgetView>
{
    /// Materials for one; of those with a count of 0 he only has to have one.
    public static bool CanMake((int Item, int Count)[] materials, int amount) => Array.TrueForAll(materials,
        material => StoreManager.Backpack.Data.GetItemAmount(material.Item) >= Math.Max(material.Count * amount, 1));

    public void Init(int recipeId, (int Item, int Count)[] materials, Action onClick)
    {
        View.factureSlotButton.onClick = onClick;
        View.factureCompeletedVector.Style.Display = CanMake(materials, 1) ? Display.Flex : Display.None;
        MuiUtil.ShowPicture(View.factureIconImage, MuiUtil.GetItemIcon(recipeId)).Forget();
    }

    public void ToggleSelectedStyle(bool isSelected) => View.factureSlotButton.SetClass("selected", isSelected);
}
