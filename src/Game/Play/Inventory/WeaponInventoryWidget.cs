namespace Veyra.Play.Inventory;

/// A weapon of his.
public sealed class WeaponInventoryWidget : UIWidget<WeaponInventoryWidgetView>
{
    public Item? Item { get; private set; }

    public Action<WeaponInventoryWidget>? Chosen { get; set; }

    public void SetItemData(Item item)
    {
        Item = item;
        View.weaponNameLabelPro.value = item.ItemBase?.displayName ?? "";
        View.rarityGroup.Style.BackgroundColor = MuiUtil.GetQualityColor(MuiUtil.GetItemQuality(item.CfgId));
        MuiUtil.ShowPicture(View.weaponImage, MuiUtil.GetItemIcon(item.CfgId)).Forget();
    }

    public void ToggleSelectedStyle(bool isSelected) => View.weaponAmmoPurchaseButton.SetClass("selected", isSelected);

    protected override Task OnCreate()
    {
        View.weaponAmmoPurchaseButton.onClick = () => Chosen?.Invoke(this);
        return Task.CompletedTask;
    }

    protected override void OnClear() => Chosen = null;
}
