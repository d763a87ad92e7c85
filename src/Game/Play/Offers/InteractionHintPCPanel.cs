using Engine.Interface;

namespace Veyra.Play.Offers;

/// <summary>
/// Lists what the player can do here: up to three offers with the keys F, G and H. On touch screens, which need no keys, there are more.
/// </summary>
public sealed partial class InteractionHintPCPanel : UIPanel<InteractionHintPCView>
{
    /// <summary>Most offers of things on a touch screen, and most others.</summary>
    const int MostOfAKind = 5;

    /// <summary>Visible offers, in the order of their keys.</summary>
    readonly List<InteractionHintWidget> interactionHintWidgetList = [];

    readonly List<InteractionHintWidget> serverInteractionHintWidgetList = [], clientInteractionWidgetList = [];
    int clientInteractTipId;

    /// <summary>Number of offers that are shown.</summary>
    int rows;

    /// <summary>Horizontal position of offers without an object, in percent of the screen's width.</summary>
    float corner;

    static bool IsTouched => Define.platformType != EPlatformType.Standalone;

    InteractKey NextKey => GetInteractKey(interactionHintWidgetList.Count);

    /// <summary>
    /// Returns the key for an offer, or none if all are taken. In a vehicle the first key is used for getting out. The list of items has
    /// one of its own, and on gamepads the last one to choose an item.
    /// </summary>
    InteractKey GetInteractKey(int index)
    {
        for (var key = InteractKey.F; key <= InteractKey.H; key++)
            if (key != findsKey && !(key == InteractKey.F && InputManager.IsDriving) && !(key == InteractKey.H && hasFindsLast)
                && index-- == 0)
                return key;
        return InteractKey.None;
    }

    /// <summary>Adds a command of an entity. It is hidden until <see cref="SetServerInteractTipDisplay"/> shows it.</summary>
    public void AddInteractTip(ulong entityId, int abilityId, int commandId, Action? onClick, Action<ulong, int, int>? onClickCommand)
    {
        if (UIManager.CreateWidgetSync<InteractionHintWidget>() is not { } widget)
            return;
        serverInteractionHintWidgetList.Add(widget);
        widget.SetData(entityId, abilityId, commandId, onClick, onClickCommand, InteractKey.None).Forget();
    }

    /// <summary>
    /// Adds an offer. Returns its id, or -1 if it can't be shown. Within a kind the nearest offer comes first; a negative distance comes
    /// before all kinds.
    /// </summary>
    public int AddInteractTip(string desc, string icon, Action onClick, Func<float>? distance, Func<Vector3?>? thing, OfferKind kind)
    {
        if (UIManager.CreateWidgetSync<InteractionHintWidget>() is not { } widget)
            return -1;
        clientInteractionWidgetList.Add(widget);
        widget.ClientInteractTipId = ++clientInteractTipId;
        widget.Thing = thing;
        widget.Distance = distance;
        widget.OfferKind = kind;
        if (kind == OfferKind.Match)
            widget.RootElement!.Style.Visibility = Visibility.Hidden;
        widget.SetData(desc, icon, onClick, NextKey).Forget();
        Place(widget);
        return widget.ClientInteractTipId;
    }

    public void RemoveInteractTip(ulong entityId)
    {
        if (serverInteractionHintWidgetList.Find(widget => widget.EntityId == entityId) is not { } gone)
            return;
        gone.Hide();
        TakeOut(gone);
    }

    public void ClearServerInteractTip() => ClearAll(serverInteractionHintWidgetList);

    /// <summary>Removes an offer. The id 0 removes all; -1, the id of an offer that couldn't be shown, removes none.</summary>
    public void ClearClientInteractTip(int id)
    {
        if (id == 0)
        {
            ClearAll(clientInteractionWidgetList);
            return;
        }
        if (clientInteractionWidgetList.Find(widget => widget.ClientInteractTipId == id) is not { } gone)
            return;
        clientInteractionWidgetList.Remove(gone);
        TakeOut(gone);
        gone.Clear();
    }

    internal string KeyOf(int id)
    {
        foreach (var widget in clientInteractionWidgetList)
            if (widget.ClientInteractTipId == id)
                return widget.Cap;
        return "";
    }

    public bool IsHaveClientInteractTip() => clientInteractionWidgetList.Count > 0;

    /// <summary>
    /// Shows or hides the commands of an entity. Called every frame for entities near the player. Command 0 means all; <paramref
    /// name="ignoreCmd"/> isn't changed.
    /// </summary>
    public void SetServerInteractTipDisplay(ulong netId, bool isShow, int cmd, int ignoreCmd)
    {
        foreach (var widget in serverInteractionHintWidgetList)
        {
            if (widget.EntityId != netId || widget.Cmd == ignoreCmd || interactionHintWidgetList.Contains(widget) == isShow)
                continue;
            if (!isShow)
            {
                widget.DisPlay(false, InteractKey.None);
                TakeOut(widget);
            }
            else if (widget.DisPlay(true, NextKey))
                Place(widget);
        }
        SetItemTipDisplay(netId, isShow, cmd, ignoreCmd);
    }

    public void LeftContainer() => MoveContainers(25, 30);

    public void RightContainer() => MoveContainers(55, 60);

    protected override async Task OnOpen()
    {
        View.itemtContainerGroup.IsShown = false;
        MuiUtil.DisableAllPickingEvent(View.hintContainerGroup, exceptButton: true);
        RightContainer();
        await Task.WhenAll(UIManager.PreloadWidget(WidgetEnum.InteractionHintWidget), UIManager.PreloadWidget(WidgetEnum.ItemHintWidget));
        baseInteractWidget = UIManager.CreateWidgetSync<InteractionHintWidget>();
        openHairStoreWidget = UIManager.CreateWidgetSync<InteractionHintWidget>();
        Expand(true);
        View.closeButton.onClick = View.expandButton.onClick = OnClickShowOrHideButton;
        ListenInput(InputEventId.InteractPerformed, () => OnItemKey(InteractKey.F));
        ListenInput(InputEventId.Interact_G, () => OnItemKey(InteractKey.G));
        ListenInput(InputEventId.Interact_H, () => OnItemKey(InteractKey.H));
        Listen(OfferEvents.TalkChanged, CountKeys);
        ListenInput(InputEventId.Interact_N, OnFoldKey);
        ListenInput<float>(InputEventId.Interact_Scroll, OnScroll);
        ListenInput(InputEventId.Interact_H, ChooseNext);
    }

    protected override void OnLateUpdate() => FollowThing();

    protected override void OnClose()
    {
        interactionHintWidgetList.Clear();
        MuiUtil.ClearWidgets(serverInteractionHintWidgetList);
        MuiUtil.ClearWidgets(clientInteractionWidgetList);
        MuiUtil.ClearWidgets(itemHintWidgetList);
        baseInteractWidget?.Clear();
        openHairStoreWidget?.Clear();
    }

    /// <summary>Inserts an offer after all that are at least as near, so that an offer that replaces itself keeps its key.</summary>
    void Place(InteractionHintWidget widget)
    {
        var order = widget.Order;
        var index = 0;
        while (index < interactionHintWidgetList.Count && interactionHintWidgetList[index].Order <= order)
            index++;
        View.hintContainerGroup.Insert(index, widget.RootElement!);
        interactionHintWidgetList.Insert(index, widget);
        CountKeys();
    }

    /// <summary>Sorts the offers by distance while the player moves. Offers at nearly the same distance keep their keys.</summary>
    void KeepNearestFirst()
    {
        const float slack = 0.4f;
        var isOther = false;
        for (var i = 1; i < interactionHintWidgetList.Count; i++)
        {
            var (near, far) = (interactionHintWidgetList[i], interactionHintWidgetList[i - 1]);
            if (near.Order + slack >= far.Order)
                continue;
            (interactionHintWidgetList[i - 1], interactionHintWidgetList[i]) = (near, far);
            View.hintContainerGroup.Insert(i - 1, near.RootElement!);
            isOther = true;
        }
        if (isOther)
            CountKeys();
    }

    /// <summary>Removes an offer. The offers after it move up by one key.</summary>
    void TakeOut(InteractionHintWidget widget)
    {
        if (!interactionHintWidgetList.Remove(widget))
            return;
        View.hintContainerGroup.TryRemove(widget.RootElement!);
        CountKeys();
    }

    /// <summary>
    /// Assigns the keys. Offers without a key are hidden, except on touch screens; during a dialogue, all but its answers are.
    /// </summary>
    void CountKeys()
    {
        var (people, things) = (0, 0);
        rows = 0;
        foreach (var widget in interactionHintWidgetList)
        {
            var isHidden = DialogueManager.IsTalking && widget.OfferKind != OfferKind.Answer;
            var key = isHidden || IsTouched ? InteractKey.None : GetInteractKey(rows);
            var isShown = IsTouched && !isHidden ? (widget.OfferKind >= OfferKind.Thing ? things++ : people++) < MostOfAKind
                : key != InteractKey.None;
            widget.DisPlay(isShown, key);
            rows += isShown ? 1 : 0;
        }
    }

    void ClearAll(List<InteractionHintWidget> widgets)
    {
        foreach (var widget in widgets)
            TakeOut(widget);
        MuiUtil.ClearWidgets(widgets);
    }

    void MoveContainers(float items, float hints)
    {
        View.itemtContainerGroup.Style.Left = Length.Percent(items);
        View.hintContainerGroup.Style.Left = Length.Percent(corner = hints);
    }
}
