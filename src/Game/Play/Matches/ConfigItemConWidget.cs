/*
 * Shows the backpack without its money as a grid of slots, weapons first and otherwise by bag
 * index. SetData has to come before Refresh, which hands the callback on to the slots.
 */
namespace Veyra.Play.Matches;

/// <summary>Lists the items that the player can take along.</summary>
public sealed class ConfigItemConWidget : UIWidget<ConfigItemConWidgetView>
{
    readonly List<ConfigItemSlotWidget> slots = [];
    Action<int>? choose;

    public void SetData(Action<int> onChosen) => choose = onChosen;

    public void Refresh(HashSet<int> taken)
    {
        var things = StoreManager.Backpack.Data.Items.Values.Where(static item => item.CfgId != StoreBackpackData.MoneyId)
            .OrderByDescending(static item => item is ItemWeapon).ThenBy(static item => item.Index).ToArray();
        View.noItemGroup.IsShown = things.Length == 0;
        // The pool grows but does not shrink: with 8 items and later 5, three slots stay hidden
        // for reuse. If a widget can't be created the loop ends, so slots may also be fewer than
        // things.
        while (slots.Count < things.Length && UIManager.CreateWidgetSync<ConfigItemSlotWidget>() is { } made)
        {
            slots.Add(made);
            View.configItemGridView.AddElement(made.RootElement!);
        }
        for (var i = 0; i < slots.Count; i++)
        {
            slots[i].RootElement!.IsShown = i < things.Length;
            if (i < things.Length)
                slots[i].SetItem(things[i], taken.Contains(things[i].Index), choose!);
        }
    }

    protected override Task OnCreate() => UIManager.PreloadWidget<ConfigItemSlotWidget>();

    protected override void OnClear() => MuiUtil.ClearWidgets(slots);
}
