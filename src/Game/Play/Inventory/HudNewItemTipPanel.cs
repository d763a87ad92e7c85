/*
 * Keeps a pool of lines that grows only when all are in use. SetGetItem starts ShowLine, OnUpdate
 * drives the lines' timers, and each line that runs out calls SetItemListWidgetDisplay, which
 * hides the group after the last one.
 */
namespace Veyra.Play.Inventory;

/// <summary>Shows the items that the player has just received, one line for each.</summary>
public sealed class HudNewItemTipPanel : UIPanel<HudNewItemTipView>
{
    readonly List<HudNewItemLogWidget> itemLogWidgets = [];
    HudNewItemListWidget? itemListWidget;

    public void SetGetItem(int itemId, int num) => ShowLine(itemId, num).Forget();

    public void SetItemListWidgetDisplay() =>
        View.listGroup.IsShown = itemLogWidgets.Exists(static line => line.IsShow);

    protected override async Task OnOpen()
    {
        MuiUtil.DisableAllPickingEvent(RootElement!, false);
        itemListWidget = await UIManager.CreateWidget<HudNewItemListWidget>();
        if (itemListWidget != null)
            View.listGroup.Add(itemListWidget.RootElement!);
    }

    protected override void OnClear()
    {
        MuiUtil.ClearWidgets(itemLogWidgets);
        itemListWidget?.Clear();
    }

    protected override void OnUpdate(float deltaTime)
    {
        foreach (var line in itemLogWidgets)
            line.Update(deltaTime);
    }

    async Task ShowLine(int itemId, int num)
    {
        // A line is free as soon as its time is up, so it can be filled again.
        var line = itemLogWidgets.Find(static line => !line.IsShow);
        if (line == null)
        {
            line = await UIManager.CreateWidget<HudNewItemLogWidget>();
            // The panel may have closed while the widget was being created.
            if (line == null || itemListWidget == null || !isOpen)
                return;
            itemLogWidgets.Add(line);
            itemListWidget.AddItem(line);
        }
        // Show sets IsShow at once, which the next call needs to make the group visible.
        line.Show(itemId, num, SetItemListWidgetDisplay);
        SetItemListWidgetDisplay();
    }
}
