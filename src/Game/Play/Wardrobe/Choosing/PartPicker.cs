using Engine.Interface;
using Veyra.Config;
using PartType = Veyra.Config.ConfigEnum.AvatarPartType;

namespace Veyra.Play.Wardrobe;

/// Tabs for the slots of one kind, and below them the parts that a body may wear in the chosen one.
sealed class PartPicker
{
    readonly Element tabGroup;
    readonly MGridView grid;
    readonly List<ClothingViceNavWidget> tabs = [];
    List<AvatarPart> offered = [];
    int chosenTab = -1, chosenItem = -1, refreshes;
    PartType slot;

    internal PartPicker(Element tabGroup, MGridView grid)
    {
        this.tabGroup = tabGroup;
        this.grid = grid;
    }

    internal BodyPartsMap? Model { get; set; }

    internal async Task Prepare()
    {
        await UIManager.PreloadWidget(WidgetEnum.ClothingSlotWidget);
        grid.RegisterWidget(static () => UIManager.CreateWidgetSync<ClothingSlotWidget>()!,
            (widget, index) => ((ClothingSlotWidget)widget).SetItemInfo(index, offered[index]));
    }

    /// Shows the slots of a row of the table CreateRoleButton. Of two that overlap, the later one stays.
    internal async Task Refresh(int tabId)
    {
        var refresh = ++refreshes;
        var slots = ConfigLoader.CreateRoleButtonMap[tabId].scrollViewElem.Select(ConfigLoader.CreateRoleSubButtonMap.GetValueOrDefault)
            .OfType<CreateRoleSubButton>().Where(row => OfferedFor((PartType)row.avatarPart).Count > 0).ToArray();
        while (tabs.Count < slots.Length)
        {
            var made = await UIManager.CreateWidget<ClothingViceNavWidget>();
            if (refresh != refreshes || made == null)
            {
                made?.Clear();
                return;
            }
            tabGroup.Add(made.RootElement!);
            tabs.Add(made);
        }
        while (tabs.Count > slots.Length)
        {
            tabGroup.Remove(tabs[0].RootElement!);
            tabs[0].Clear();
            tabs.RemoveAt(0);
        }
        // A single slot needs no choice.
        tabGroup.Style.Display = slots.Length > 1 ? Display.Flex : Display.None;
        for (var i = 0; i < slots.Length; i++)
            tabs[i].SetSubTabInfo(i, slots[i], SelectNewSubTab);
        if (slots.Length > 0)
            SelectNewSubTab(0);
    }

    internal void SelectNewSubTab(int index)
    {
        Mark(chosenTab, false);
        Mark(chosenTab = index, true);
        slot = tabs[index].AvatarPart;
        offered = OfferedFor(slot);
        grid.Refresh(offered.Count);
        grid.ScrollToIndex(0);
        var worn = Model?.sourcePartList.GetValueOrDefault(slot) ?? 0;
        SelectNewGridItem(offered.FindIndex(part => part.id == worn), false);
    }

    /// What is clicked again is taken off, where one may go without it.
    internal void SelectNewGridItem(int index, bool checksDetach)
    {
        var isAgain = checksDetach && index == chosenItem;
        if (isAgain && BodyParts.PartTypeCfg.GetValueOrDefault(slot)?.canBeTakeOff != true)
            return;
        grid.GetWidget<ClothingSlotWidget>(chosenItem)?.ToggleSelectStyle(false);
        chosenItem = isAgain ? -1 : index;
        grid.GetWidget<ClothingSlotWidget>(chosenItem)?.ToggleSelectStyle(true);
        if (isAgain)
            Model?.DetachPart(slot);
    }

    internal void Clear()
    {
        refreshes++;
        MuiUtil.ClearWidgets(tabs);
        grid.Dispose();
    }

    List<AvatarPart> OfferedFor(PartType slot) =>
        (Model?.Gender == ConfigEnum.Gender.Female ? BodyParts.AvailableFemalePartDict : BodyParts.AvailablePartDict)
            .GetValueOrDefault(slot) ?? [];

    void Mark(int tab, bool isChosen)
    {
        if (tab >= 0 && tab < tabs.Count)
            tabs[tab].ToggleSelectStyle(isChosen);
    }
}
