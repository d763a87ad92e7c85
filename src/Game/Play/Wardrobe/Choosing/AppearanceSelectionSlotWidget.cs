namespace Veyra.Play.Wardrobe;

/// <summary>Shows the parts of a single tab. The tab is set by the owner of the widget.</summary>
public sealed class AppearanceSelectionSlotWidget : UIWidget<AppearanceSelectionSlotWidgetView>
{
    PartPicker picker = null!;

    public void SetModel(BodyPartsMap model) => picker.Model = model;

    public void RefreshSubTagList(int tabId) => picker.Refresh(tabId).Forget();

    protected override Task OnCreate()
    {
        picker = new PartPicker(View.clothingViceNavGroup, View.clothingSlotGridView);
        Listen(WardrobeEvents.RoleCreateSwitchAppearance, (index, _) => picker.SelectNewGridItem(index, true));
        return picker.Prepare();
    }

    protected override void OnClear() => picker.Clear();
}
