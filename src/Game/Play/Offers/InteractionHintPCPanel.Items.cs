using Engine.Input;

namespace Veyra.Play.Offers;

/// <summary>
/// Lists the items that can be picked up here. The mouse wheel chooses one, or the last key on gamepads. Another key picks it up.
/// </summary>
public sealed partial class InteractionHintPCPanel
{
    /// <summary>
    /// Seconds for which the list keeps a key that it no longer needs, because players press it once too often after the last item.
    /// </summary>
    const double KeyPause = 1;

    readonly List<ItemHintWidget> itemHintWidgetList = [];
    ItemHintWidget? selectedItemHintWidget;
    bool isUnfolded, hasFindsLast;

    /// <summary>Key that the offers leave to the list of items; none while there is only one of the two.</summary>
    InteractKey findsKey;

    /// <summary>Key that the list shows.</summary>
    InteractKey namedKey;

    /// <summary>Last time at which the list needed <see cref="findsKey"/>.</summary>
    double findsKeyAt;

    /// <summary>Last time at which the list needed the last key.</summary>
    double findsLastAt;

    /// <summary>Time at which the first key was pressed while there was no offer.</summary>
    double pressedAt = double.NegativeInfinity;

    /// <summary>Whether the list of items is shown.</summary>
    internal bool HasItems => View.itemtContainerGroup.IsShown;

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

    /// <summary>Updates the list. Items appear when their picture is loaded, and disappear when another player takes them.</summary>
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
        ShareKeys(nearest, hasItems: count > 0);
        ShareLastKey(count > 1 && isUnfolded && !DialogueManager.IsTalking && Devices.PadInHand != null);
        View.itemtContainerGroup.IsShown = count > 0 && !DialogueManager.IsTalking;
        View.mouseGroup.Style.Opacity = count == 1 ? 0 : 1;
        if (namedKey != ItemKey)
            View.fKeyLabelPro.value = InteractionHintWidget.CapOf(namedKey = ItemKey);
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

    /// <summary>Key that picks up the chosen item.</summary>
    InteractKey ItemKey => interactionHintWidgetList.Count == 0 ? InteractKey.F : findsKey;

    /// <summary>
    /// Gives one of the keys to the list of items: the first if an item is closer than the first offer, lies in a container that the player
    /// has just opened, or is wanted by a mission.
    /// </summary>
    void ShareKeys(float nearest, bool hasItems)
    {
        const float slack = 0.4f;
        var wanted = !isUnfolded || DialogueManager.IsTalking || interactionHintWidgetList.Count == 0 || !hasItems
            ? InteractKey.None
            : interactionHintWidgetList[0] is { Away: >= 0, OfferKind: >= OfferKind.Thing } first
                    && nearest < first.Away + (findsKey == InteractKey.F ? 2 : 1) * slack
                || PlayerManager.Controller.Alive()?.PlayerNewInteractComp.IsAtOpened() == true
                || selectedItemHintWidget is { } chosen && MapManager.IsGoal(chosen.EntityId) ? InteractKey.F
            : Devices.PadInHand != null ? InteractKey.G : InteractKey.H;
        if (wanted == findsKey)
            findsKeyAt = Time.Now;
        else if (wanted != InteractKey.None && findsKey != InteractKey.F || Time.Now - findsKeyAt >= KeyPause)
        {
            findsKey = wanted;
            CountKeys();
        }
    }

    /// <summary>Gives the last key to the list of items, or back to the offers.</summary>
    void ShareLastKey(bool isForItems)
    {
        if (isForItems)
            findsLastAt = Time.Now;
        if (isForItems == hasFindsLast || !isForItems && Time.Now - findsLastAt < KeyPause)
            return;
        hasFindsLast = isForItems;
        CountKeys();
    }

    void OnItemKey(InteractKey key)
    {
        if (DialogueManager.IsTalking || key != ItemKey)
            return;
        if (isUnfolded && selectedItemHintWidget is { } chosen)
            chosen.OnClick();
        else if (key == InteractKey.F && PlayerManager.Controller.Alive() is { FsmComp.CurrentState: MoveState } player
            && !player.PlayerGetOnVehicleComp.IsKeySpent)
            pressedAt = Time.UnscaledNow;
    }

    /// <summary>Uses an offer that appears shortly after its key was pressed, if the key is still held.</summary>
    void TakeHeldKey()
    {
        const float patience = 1;
        if (Time.UnscaledNow - pressedAt > patience || interactionHintWidgetList is not [{ IsShow: true } first, ..])
            return;
        pressedAt = double.NegativeInfinity;
        if (InputManager.PlayerControls.PlayerAction.Interact_F.IsPressed)
            first.OnKey();
    }

    /// <summary>Chooses the previous or next item. Turning the wheel away from the player moves up.</summary>
    void OnScroll(float value)
    {
        if (!isUnfolded || value == 0)
            return;
        var shown = itemHintWidgetList.FindAll(static widget => widget.IsShow);
        var next = shown.IndexOf(selectedItemHintWidget!) - Math.Sign(value);
        if (next >= 0 && next < shown.Count)
            Select(shown[next]);
    }

    /// <summary>Chooses the next item; after the last one, the first.</summary>
    void ChooseNext()
    {
        var shown = itemHintWidgetList.FindAll(static widget => widget.IsShow);
        if (hasFindsLast && shown.Count > 0)
            Select(shown[(shown.IndexOf(selectedItemHintWidget!) + 1) % shown.Count]);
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

    /// <summary>Moves the mark beside the chosen item, also while the list scrolls.</summary>
    void MarkSelected()
    {
        var mark = View.fScrollerGroup;
        var row = selectedItemHintWidget!.RootElement!.WorldBox;
        mark.Style.Top = row.Center.Y - View.itemtContainerGroup.WorldBox.Y - mark.Box.Height / 2;
    }

    /// <summary>Folds or unfolds the list, unless the key declines something that somebody asks.</summary>
    void OnFoldKey()
    {
        if (!InputManager.PlayerControls.LittlePop.Refuse.IsEnabled)
            OnClickShowOrHideButton();
    }

    /// <summary>Folds or unfolds the list. Does nothing without a list, because the key has other uses.</summary>
    void OnClickShowOrHideButton()
    {
        if (selectedItemHintWidget != null)
            Expand(!isUnfolded);
    }

    void Expand(bool isExpanded)
    {
        isUnfolded = isExpanded;
        View.expandButton.IsShown = !isExpanded;
        foreach (var element in new[] { View.closeButton, View.mouseGroup, View.interactionKeyGroup, View.lineImage,
            View.itemHintContainerScrollView, View.fScrollerGroup })
            element.IsShown = isExpanded;
    }
}
