using Engine.Interface;
using Veyra.Config;
using PartType = Veyra.Config.ConfigEnum.AvatarPartType;

namespace Veyra.Play.Wardrobe;

/// <summary>Shows tabs for the slots of one category, and the available parts of the selected slot.</summary>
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

    /// <summary>Parts that are offered besides those that everybody may wear.</summary>
    internal IReadOnlyList<AvatarPart> Own { get; set; } = [];

    internal async Task Prepare()
    {
        await UIManager.PreloadWidget(WidgetEnum.ClothingSlotWidget);
        grid.RegisterWidget(static () => UIManager.CreateWidgetSync<ClothingSlotWidget>()!,
            (widget, index) => ((ClothingSlotWidget)widget).SetItemInfo(index, offered[index],
                Model?.sourcePartList.GetValueOrDefault(PartType.SkinColor) ?? 0, TakeOff));
    }

    /// <summary>Shows the slots of a row in the table CreateRoleButton.</summary>
    internal async Task Refresh(int tabId)
    {
        var slots = ConfigLoader.CreateRoleButtonMap[tabId].scrollViewElem.Select(ConfigLoader.CreateRoleSubButtonMap.GetValueOrDefault)
            .OfType<CreateRoleSubButton>().Where(row => OfferedFor((PartType)row.avatarPart).Length > 0).ToArray();
        if (!await tabs.Fill(slots.Length, (tab, i) => tab.SetSubTabInfo(i, slots[i], SelectNewSubTab)))
            return;
        // The tabs are hidden if there is only one slot.
        tabGroup.IsShown = slots.Length > 1;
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

    /// <summary>Selects a part. If it is already selected, it is removed, provided that the slot may be empty.</summary>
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

    /// <summary>Removes the part. The first entry of the list stands for an empty slot.</summary>
    void TakeOff()
    {
        SelectNewGridItem(0, false);
        Model?.DetachPart(slot);
    }

    AvatarPart[] OfferedFor(PartType slot) => [.. Own.Where(part => part.partType == slot)
        .Union((Model?.Gender == ConfigEnum.Gender.Female ? BodyParts.AvailableFemalePartDict : BodyParts.AvailablePartDict)
            .GetValueOrDefault(slot) ?? [])];
}
