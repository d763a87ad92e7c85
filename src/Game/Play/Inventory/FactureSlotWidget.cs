namespace Veyra.Play.Inventory;

/// <summary>An item that can be made. A mark shows that the player has one.</summary>
public sealed class FactureSlotWidget : UIWidget<FactureSlotWidgetView>
{
    public void Init(CraftRecipe recipe, Action onClick)
    {
        View.factureSlotButton.onClick = onClick;
        View.factureCompeletedVector.IsShown = StoreManager.Backpack.Data.HasItem(recipe.Product, 1);
        MuiUtil.ShowPicture(View.factureIconImage, MuiUtil.GetItemIcon(recipe.Product)).Forget();
    }

    public void ToggleSelectedStyle(bool isSelected) => View.factureSlotButton.SetClass("selected", isSelected);
}
