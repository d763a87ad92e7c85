/*
 * Shows a line for each item received and keeps the finished lines for reuse. SetGetItem starts
 * ShowLine, which takes an idle line or creates one and adds it to the list widget. OnUpdate
 * drives the lines, and each calls SetItemListWidgetDisplay when its time ends, so the group
 * disappears with the last of them.
 */
using Engine;
using Engine.Interface;
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// What the player has just got, a line for each.
public sealed class HudNewItemTipPanel : UIPanel
{
    readonly List<HudNewItemLogWidget> _itemLogWidgets = [];
    HudNewItemListWidget? _itemListWidget;

    public override PanelEnum Name => PanelEnum.HudNewItemTip;

    public override Type ViewType => typeof(HudNewItemTipView);

    HudNewItemTipView View => (HudNewItemTipView)_baseView!;

    public void SetGetItem(int itemId, int num) => ShowLine(itemId, num).Forget();

    /// <summary>
    /// Goes by IsShow and not by what is visible, so the group is already displayed while a first
    /// picture is loading.
    /// </summary>
    public void SetItemListWidgetDisplay() =>
        View.listGroup.Style.Display = _itemLogWidgets.Exists(static line => line.IsShow) ? Display.Flex : Display.None;

    protected override async Task OnOpen()
    {
        MuiUtil.DisableAllPickingEvent(RootElement!, false);
        _itemListWidget = await UIManager.CreateWidget<HudNewItemListWidget>();
        if (_itemListWidget != null)
            View.listGroup.Add(_itemListWidget.RootElement!);
    }

    protected override void OnClear()
    {
        MuiUtil.ClearWidgets(_itemLogWidgets);
        _itemListWidget?.Clear();
    }

    protected override void OnUpdate(float deltaTime)
    {
        // The lines get their time from here; without this call they would never run out.
        foreach (var line in _itemLogWidgets)
            line.Update(deltaTime);
    }

    async Task ShowLine(int itemId, int num)
    {
        // As many lines come to exist as were in use at once: three items in quick succession may
        // need three, and a later one reuses the first idle line in its old place.
        var line = _itemLogWidgets.Find(static line => !line.IsShow);
        if (line == null)
        {
            line = await UIManager.CreateWidget<HudNewItemLogWidget>();
            // Creating takes time, and the panel may have been closed meanwhile. The list widget
            // may also be missing.
            if (line == null || _itemListWidget == null || !isOpen)
                return;
            _itemLogWidgets.Add(line);
            _itemListWidget.AddItem(line);
        }
        line.Show(itemId, num, SetItemListWidgetDisplay);
        // Show has set IsShow by now, so this displays the group; the callback passed above is for
        // the end of the line.
        SetItemListWidgetDisplay();
    }
}
