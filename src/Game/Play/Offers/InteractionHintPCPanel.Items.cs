using Engine.Interface;

namespace Veyra.Play.Offers;

/// What lies here to be taken, in a list of which the wheel chooses one.
public sealed partial class InteractionHintPCPanel
{
    readonly List<ItemHintWidget> itemHintWidgetList = [];
    ItemHintWidget? selectedItemHintWidget;
    bool isUnfolded;

    /// What his mission wants him to take has the first key, whatever drives past.
    bool isGoalFirst;

    public void AddItemInteractTip(ulong entityId, int abilityId, int commandId, Action<ulong, int, int> onClick)
    {
        if (UIManager.CreateWidgetSync<ItemHintWidget>() is not { } widget)
            return;
        itemHintWidgetList.Add(widget);
        View.itemHintContainerScrollView.AddElement(widget.RootElement!);
        widget.SetData(entityId, abilityId, commandId, onClick);
    }

    public void RemoveItemInteractTip(ulong entityId)
    {
        if (itemHintWidgetList.Find(widget => widget.EntityId == entityId) is not { } gone)
            return;
        if (gone == selectedItemHintWidget)
            Select(null);
        itemHintWidgetList.Remove(gone);
        View.itemHintContainerScrollView.RemoveElement(gone.RootElement!);
        gone.Clear();
    }

    public void ClearItemInteractTip()
    {
        Select(null);
        View.itemHintContainerScrollView.content.Clear();
        MuiUtil.ClearWidgets(itemHintWidgetList);
    }

    /// Things come when their pictures do, and go when somebody else takes them.
    protected override void OnUpdate(float deltaTime)
    {
        KeepNearestFirst();
        var count = 0;
        ItemHintWidget? first = null;
        var isSelectedThere = false;
        foreach (var widget in itemHintWidgetList)
        {
            widget.Update(deltaTime);
            if (!widget.IsShow)
                continue;
            first ??= widget;
            isSelectedThere |= widget == selectedItemHintWidget;
            count++;
        }
        View.itemtContainerGroup.Style.Display = count > 0 ? Display.Flex : Display.None;
        View.mouseGroup.Style.Opacity = count == 1 ? 0 : 1;
        View.interactionKeyGroup.Style.Opacity = interactionHintWidgetList.Count > 0 && !isGoalFirst ? 0.4f : 1;
        if (!isSelectedThere)
            Select(first);
        else
            MarkSelected();
        var hasGoal = isUnfolded && selectedItemHintWidget is { } chosen && MapManager.IsGoal(chosen.EntityId);
        if (hasGoal == isGoalFirst)
            return;
        isGoalFirst = hasGoal;
        ShareKeys();
    }

    void SetItemTipDisplay(ulong netId, bool isShow, int cmd, int ignoreCmd)
    {
        foreach (var widget in itemHintWidgetList)
            if (widget.EntityId == netId && widget.Cmd != ignoreCmd && (cmd == 0 || widget.Cmd == cmd))
                widget.DisPlay(isShow);
    }

    /// The keyed offers come first: they answer the same key.
    void OnInteractItem()
    {
        if (isUnfolded && (isGoalFirst || interactionHintWidgetList.Count == 0))
            selectedItemHintWidget?.OnClick();
    }

    /// Up for a turn away from the player.
    void OnScroll(float value)
    {
        if (!isUnfolded || value == 0)
            return;
        var shown = itemHintWidgetList.FindAll(static widget => widget.IsShow);
        var next = shown.IndexOf(selectedItemHintWidget!) - Math.Sign(value);
        if (next >= 0 && next < shown.Count)
            Select(shown[next]);
    }

    void Select(ItemHintWidget? widget)
    {
        selectedItemHintWidget?.Toggle(false);
        selectedItemHintWidget = widget;
        if (widget == null)
            return;
        widget.Toggle(true);
        View.itemHintContainerScrollView.ScrollTo(widget.RootElement!);
    }

    /// The mark stands beside the chosen one, also while the list scrolls.
    void MarkSelected()
    {
        var mark = View.fScrollerGroup;
        var row = selectedItemHintWidget!.RootElement!.WorldBox;
        mark.Style.Top = row.Center.Y - View.itemtContainerGroup.WorldBox.Y - mark.Box.Height / 2;
    }

    /// The same key does other things, so it counts only while there is a list.
    void OnClickShowOrHideButton()
    {
        if (selectedItemHintWidget != null)
            Expand(!isUnfolded);
    }

    void Expand(bool isExpanded)
    {
        isUnfolded = isExpanded;
        View.expandButton.Style.Display = isExpanded ? Display.None : Display.Flex;
        foreach (var element in new[] { View.closeButton, View.mouseGroup, View.interactionKeyGroup, View.lineImage,
            View.itemHintContainerScrollView, View.fScrollerGroup })
            element.Style.Display = isExpanded ? Display.Flex : Display.None;
    }
}
