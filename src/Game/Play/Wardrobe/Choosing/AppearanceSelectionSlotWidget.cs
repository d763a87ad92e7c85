namespace Veyra.Play.Wardrobe;

/// The parts of one tab, which its owner chooses.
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
