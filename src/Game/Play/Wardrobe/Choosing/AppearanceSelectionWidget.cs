using Veyra.Config;

namespace Veyra.Play.Wardrobe;

/// All that one may choose of a face, or of clothes: tabs with signs, and what belongs to each.
public sealed class AppearanceSelectionWidget : UIWidget<AppearanceSelectionWidgetView>
{
    const int FaceTabs = 1, ClothingTabs = 2;

    readonly List<ClothingNavWidget> tabs = [];
    PartPicker picker = null!;
    int chosenTab = -1, builds;

    public void SetModel(BodyPartsMap model) => picker.Model = model;

    public void ShowCreateFaceUI() => Build(FaceTabs).Forget();

    public void ShowDressUpUI() => Build(ClothingTabs).Forget();

    public void SelectFirstTab(int index)
    {
        if (chosenTab >= 0 && chosenTab < tabs.Count)
            tabs[chosenTab].ToggleSelectStyle(false);
        chosenTab = index;
        tabs[index].ToggleSelectStyle(true);
        if (ConfigLoader.CreateRoleButtonMap.ContainsKey(tabs[index].TabId))
            picker.Refresh(tabs[index].TabId).Forget();
    }

    protected override Task OnCreate()
    {
        picker = new PartPicker(View.clothingViceNavGroup, View.clothingSlotGridView);
        Listen(WardrobeEvents.RoleCreateSwitchAppearance, (index, _) => picker.SelectNewGridItem(index, true));
        return picker.Prepare();
    }

    protected override void OnClear()
    {
        builds++;
        MuiUtil.ClearWidgets(tabs);
        picker.Clear();
    }

    async Task Build(int type)
    {
        var build = ++builds;
        var rows = ConfigLoader.CreateRoleButtonMap.Values.Where(row => row.type == type
            && (type != FaceTabs || row.scrollViewElem.Count > 0))
            .ToArray();
        while (tabs.Count < rows.Length)
        {
            var made = await UIManager.CreateWidget<ClothingNavWidget>();
            if (build != builds || made == null)
            {
                made?.Clear();
                return;
            }
            View.clothingNavGroup.Add(made.RootElement!);
            tabs.Add(made);
        }
        while (tabs.Count > rows.Length)
        {
            View.clothingNavGroup.Remove(tabs[^1].RootElement!);
            tabs[^1].Clear();
            tabs.RemoveAt(tabs.Count - 1);
        }
        for (var i = 0; i < rows.Length; i++)
            tabs[i].SetTabInfo(i, rows[i], SelectFirstTab);
        if (rows.Length > 0)
            SelectFirstTab(0);
    }
}
