using Veyra.Config;

namespace Veyra.Play.Wardrobe;

/// All that one may choose of a face, or of clothes: tabs with signs, and what belongs to each.
public sealed class AppearanceSelectionWidget : UIWidget<AppearanceSelectionWidgetView>
{
    const int FaceTabs = 1, ClothingTabs = 2;

    TabRow<ClothingNavWidget> tabs = null!;
    PartPicker picker = null!;

    public void SetModel(BodyPartsMap model) => picker.Model = model;

    public void ShowCreateFaceUI() => Build(FaceTabs).Forget();

    public void ShowDressUpUI() => Build(ClothingTabs).Forget();

    public void SelectFirstTab(int index)
    {
        tabs.Choose(index);
        if (ConfigLoader.CreateRoleButtonMap.ContainsKey(tabs[index].TabId))
            picker.Refresh(tabs[index].TabId).Forget();
    }

    protected override Task OnCreate()
    {
        tabs = new TabRow<ClothingNavWidget>(View.clothingNavGroup);
        picker = new PartPicker(View.clothingViceNavGroup, View.clothingSlotGridView);
        Listen(WardrobeEvents.RoleCreateSwitchAppearance, (index, _) => picker.SelectNewGridItem(index, true));
        return picker.Prepare();
    }

    protected override void OnClear()
    {
        tabs.Clear();
        picker.Clear();
    }

    async Task Build(int type)
    {
        var rows = ConfigLoader.CreateRoleButtonMap.Values.Where(row => row.type == type
            && (type != FaceTabs || row.scrollViewElem.Count > 0))
            .ToArray();
        if (await tabs.Fill(rows.Length, (tab, i) => tab.SetTabInfo(i, rows[i], SelectFirstTab)) && rows.Length > 0)
            SelectFirstTab(0);
    }
}
