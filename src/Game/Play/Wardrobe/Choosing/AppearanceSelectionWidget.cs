/*
 * Joins a row of main tabs to a PartPicker, which shows the slots and parts of the chosen tab.
 * Build fills the row from the button table, and each tab gets SelectFirstTab as its click
 * handler, so clicks, Turn and the first selection take the same path. OnCreate must have run
 * before other calls, and the model should be set before a Show method, because the picker chooses
 * its offer by the model's gender.
 */
using Veyra.Config;

namespace Veyra.Play.Wardrobe;

/// <summary>Shows all parts of a face, or all clothes, in tabs.</summary>
public sealed class AppearanceSelectionWidget : UIWidget<AppearanceSelectionWidgetView>
{
    const int FaceTabs = 1, ClothingTabs = 2;

    TabRow<ClothingNavWidget> tabs = null!;
    PartPicker picker = null!;
    int chosen;

    public void SetModel(BodyPartsMap model) => picker.Model = model;

    public void ShowCreateFaceUI(bool fromItsEnd = false) => Build(FaceTabs, fromItsEnd).Forget();

    /// <summary>Shows clothes: the player's own, followed by those that everybody may wear.</summary>
    public void ShowDressUpUI(params IReadOnlyList<AvatarPart> own)
    {
        picker.Own = own;
        Build(ClothingTabs).Forget();
    }

    /// <summary>Moves to another tab. Returns false if there is none in this direction.</summary>
    public bool Turn(int by)
    {
        if (chosen + by < 0 || chosen + by >= tabs.Count)
            return false;
        SelectFirstTab(chosen + by);
        return true;
    }

    public void SelectFirstTab(int index)
    {
        chosen = index;
        tabs.Choose(index);
        // The map is checked because Refresh looks up the ID with an indexer, which throws for a
        // missing row.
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

    async Task Build(int type, bool fromItsEnd = false)
    {
        // Face rows without any slots are left out, while clothing rows are kept even if they are
        // empty.
        var rows = ConfigLoader.CreateRoleButtonMap.Values.Where(row => row.type == type
            && (type != FaceTabs || row.scrollViewElem.Count > 0))
            .ToArray();
        // Fill returns false if a newer call took over, and with no rows there is no index 0 to
        // select.
        if (await tabs.Fill(rows.Length, (tab, i) => tab.SetTabInfo(i, rows[i], SelectFirstTab)) && rows.Length > 0)
            SelectFirstTab(fromItsEnd ? rows.Length - 1 : 0);
    }
}
