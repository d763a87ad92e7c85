using Engine.Interface;

namespace Veyra.Play.Offers;

/// What lies here to be taken, in a list of which the wheel chooses one.
public sealed partial class InteractionHintPCPanel
{
    readonly List<ItemHintWidget> itemHintWidgetList = [];
    ItemHintWidget? selectedItemHintWidget;
    bool isUnfolded, hasFindsFirst;
    double nearFindAt;

    /// <summary>When the first key was pressed while nothing was offered.</summary>
    double pressedAt = double.NegativeInfinity;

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
        TakeHeldKey();
        var count = 0;
        var nearest = float.MaxValue;
        ItemHintWidget? first = null;
        var isSelectedThere = false;
        foreach (var widget in itemHintWidgetList)
        {
            widget.Update(deltaTime);
            if (!widget.IsShow)
                continue;
            first ??= widget;
            isSelectedThere |= widget == selectedItemHintWidget;
            nearest = Math.Min(nearest, widget.Away);
            count++;
        }
        ShareKeys(nearest);
        View.itemtContainerGroup.Style.Display = count > 0 && !DialogueManager.IsTalking ? Display.Flex : Display.None;
        View.mouseGroup.Style.Opacity = count == 1 ? 0 : 1;
        View.interactionKeyGroup.Style.Opacity = IsFirstKeyTaken ? 0.4f : 1;
        if (!isSelectedThere)
            Select(first);
        else
            MarkSelected();
    }

    void SetItemTipDisplay(ulong netId, bool isShow, int cmd, int ignoreCmd)
    {
        foreach (var widget in itemHintWidgetList)
            if (widget.EntityId == netId && widget.Cmd != ignoreCmd && (cmd == 0 || widget.Cmd == cmd))
                widget.DisPlay(isShow);
    }

    /// The keyed offers answer the same key.
    bool IsFirstKeyTaken => interactionHintWidgetList.Count > 0 && !hasFindsFirst;

    /// <summary>What lies nearer than other things takes the first key from them. So does what the player has just opened, and what a
    /// mission wants to be taken, whatever drives past. Who has picked up the last piece may press once too often.</summary>
    void ShareKeys(float nearest)
    {
        const float slack = 0.4f;
        const double pause = 1;
        var isFirst = isUnfolded && interactionHintWidgetList.Count > 0 && nearest < float.MaxValue
            && (interactionHintWidgetList[0] is { Away: >= 0, OfferKind: >= OfferKind.Thing } first
                    && nearest < first.Away + (hasFindsFirst ? 2 : 1) * slack
                || PlayerManager.Controller.Alive()?.PlayerNewInteractComp.IsAtOpened() == true
                || selectedItemHintWidget is { } chosen && MapManager.IsGoal(chosen.EntityId));
        if (isFirst)
            nearFindAt = Time.Now;
        if (isFirst == hasFindsFirst || Time.Now - nearFindAt < pause && !isFirst)
            return;
        hasFindsFirst = isFirst;
        CountKeys();
    }

    void OnInteractItem()
    {
        if (DialogueManager.IsTalking || IsFirstKeyTaken)
            return;
        if (isUnfolded && selectedItemHintWidget is { } chosen)
            chosen.OnClick();
        else if (PlayerManager.Controller.Alive()?.FsmComp.CurrentState is MoveState)
            pressedAt = Time.UnscaledNow;
    }

    /// <summary>Who presses the key a moment before the offer appears, and still holds it, means that offer.</summary>
    void TakeHeldKey()
    {
        const float patience = 1;
        if (Time.UnscaledNow - pressedAt > patience || interactionHintWidgetList is not [{ IsShow: true } first, ..])
            return;
        pressedAt = double.NegativeInfinity;
        if (InputManager.PlayerControls.PlayerAction.Interact_F.IsPressed)
            first.OnKey();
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
