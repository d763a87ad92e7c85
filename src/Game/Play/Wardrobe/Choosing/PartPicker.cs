using Engine.Interface;
using Veyra.Config;
using PartType = Veyra.Config.ConfigEnum.AvatarPartType;

namespace Veyra.Play.Wardrobe;

/// Tabs for the slots of one kind, and below them the parts that a body may wear in the chosen one.
sealed class PartPicker
{
    readonly Element tabGroup;
    readonly MGridView grid;
    readonly TabRow<ClothingViceNavWidget> tabs;
    List<AvatarPart?> offered = [];
    int chosenItem = -1;
    PartType slot;

    internal PartPicker(Element tabGroup, MGridView grid)
    {
        this.tabGroup = tabGroup;
        tabs = new TabRow<ClothingViceNavWidget>(tabGroup);
        this.grid = grid;
    }

    internal BodyPartsMap? Model { get; set; }

    internal async Task Prepare()
    {
        await UIManager.PreloadWidget(WidgetEnum.ClothingSlotWidget);
        grid.RegisterWidget(static () => UIManager.CreateWidgetSync<ClothingSlotWidget>()!,
            (widget, index) => ((ClothingSlotWidget)widget).SetItemInfo(index, offered[index], TakeOff));
    }

    /// Shows the slots of a row of the table CreateRoleButton.
    internal async Task Refresh(int tabId)
    {
        var slots = ConfigLoader.CreateRoleButtonMap[tabId].scrollViewElem.Select(ConfigLoader.CreateRoleSubButtonMap.GetValueOrDefault)
            .OfType<CreateRoleSubButton>().Where(row => OfferedFor((PartType)row.avatarPart).Count > 0).ToArray();
        if (!await tabs.Fill(slots.Length, (tab, i) => tab.SetSubTabInfo(i, slots[i], SelectNewSubTab)))
            return;
        // A single slot needs no choice.
        tabGroup.Style.Display = slots.Length > 1 ? Display.Flex : Display.None;
        if (slots.Length > 0)
            SelectNewSubTab(0);
    }

    internal void SelectNewSubTab(int index)
    {
        tabs.Choose(index);
        slot = tabs[index].AvatarPart;
        offered = [.. OfferedFor(slot)];
        if (CanBeTakenOff)
            offered.Insert(0, null);
        grid.Refresh(offered.Count);
        grid.ScrollToIndex(0);
        var worn = Model?.sourcePartList.GetValueOrDefault(slot) ?? 0;
        SelectNewGridItem(offered.FindIndex(part => (part?.id ?? 0) == worn), false);
    }

    /// What is clicked again is taken off, where one may go without it.
    internal void SelectNewGridItem(int index, bool checksDetach)
    {
        if (checksDetach && index == chosenItem)
        {
            if (CanBeTakenOff)
                TakeOff();
            return;
        }
        grid.GetWidget<ClothingSlotWidget>(chosenItem)?.ToggleSelectStyle(false);
        chosenItem = index;
        grid.GetWidget<ClothingSlotWidget>(chosenItem)?.ToggleSelectStyle(true);
    }

    internal void Clear()
    {
        tabs.Clear();
        grid.Dispose();
    }

    bool CanBeTakenOff => BodyParts.PartTypeCfg.GetValueOrDefault(slot)?.canBeTakeOff == true;

    /// Nothing comes first in the list.
    void TakeOff()
    {
        SelectNewGridItem(0, false);
        Model?.DetachPart(slot);
    }

    List<AvatarPart> OfferedFor(PartType slot) =>
        (Model?.Gender == ConfigEnum.Gender.Female ? BodyParts.AvailableFemalePartDict : BodyParts.AvailablePartDict)
            .GetValueOrDefault(slot) ?? [];
}
