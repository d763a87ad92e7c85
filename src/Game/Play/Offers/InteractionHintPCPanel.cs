using Engine.Interface;

namespace Veyra.Play.Offers;

/// What can be done here, one under the other: at most three, which answer the keys F, G and H.
public sealed partial class InteractionHintPCPanel : UIPanel<InteractionHintPCView>
{
    /// What is on the screen, in the order of its keys.
    readonly List<InteractionHintWidget> interactionHintWidgetList = [];

    readonly List<InteractionHintWidget> serverInteractionHintWidgetList = [], clientInteractionWidgetList = [];
    int clientInteractTipId;

    /// Where offers without a thing stand, in hundredths of the screen.
    float corner;

    InteractKey NextKey => GetInteractKey(interactionHintWidgetList.Count);

    /// In a vehicle the first key gets him out of it, and what lies at his feet has it, too.
    InteractKey GetInteractKey(int index)
    {
        var first = InputManager.IsDriving || hasFindsFirst ? 2 : 1;
        return index + first <= 3 ? (InteractKey)(index + first) : InteractKey.None;
    }

    /// A command of an entity. It waits until `SetServerInteractTipDisplay` shows it.
    public void AddInteractTip(ulong entityId, int abilityId, int commandId, Action? onClick, Action<ulong, int, int>? onClickCommand)
    {
        if (UIManager.CreateWidgetSync<InteractionHintWidget>() is not { } widget)
            return;
        serverInteractionHintWidgetList.Add(widget);
        widget.SetData(entityId, abilityId, commandId, onClick, onClickCommand, InteractKey.None).Forget();
    }

    /// <summary>Gives its number, or -1 when it can't be shown. Of one kind the nearest comes first; a distance below 0 comes before all
    /// others.</summary>
    public int AddInteractTip(string desc, string icon, Action onClick, Func<float>? distance, Func<Vector3?>? thing, OfferKind kind)
    {
        if (UIManager.CreateWidgetSync<InteractionHintWidget>() is not { } widget)
            return -1;
        clientInteractionWidgetList.Add(widget);
        widget.ClientInteractTipId = ++clientInteractTipId;
        widget.Thing = thing;
        widget.Distance = distance;
        widget.OfferKind = kind;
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

    /// All of them for a number below 1.
    public void ClearClientInteractTip(int id)
    {
        if (id < 1)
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

    public bool IsHaveClientInteractTip() => clientInteractionWidgetList.Count > 0;

    /// Asked in each frame for whoever stands near. A command of 0 means all; the ignored one stays as it is.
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
        View.itemtContainerGroup.Style.Display = Display.None;
        MuiUtil.DisableAllPickingEvent(View.hintContainerGroup, exceptButton: true);
        RightContainer();
        await Task.WhenAll(UIManager.PreloadWidget(WidgetEnum.InteractionHintWidget), UIManager.PreloadWidget(WidgetEnum.ItemHintWidget));
        baseInteractWidget = UIManager.CreateWidgetSync<InteractionHintWidget>();
        openHairStoreWidget = UIManager.CreateWidgetSync<InteractionHintWidget>();
        Expand(true);
        View.closeButton.onClick = View.expandButton.onClick = OnClickShowOrHideButton;
        ListenInput(InputEventId.InteractPerformed, OnInteractItem);
        Listen(OfferEvents.TalkChanged, CountKeys);
        ListenInput(InputEventId.Interact_N, OnClickShowOrHideButton);
        ListenInput<float>(InputEventId.Interact_Scroll, OnScroll);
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

    /// Before those that are farther away: what changes by its own use keeps its key.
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

    /// Whoever walks on finds the nearest thing at the first key again. Two that are about as near keep their keys.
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

    /// Those behind it move up to its key.
    void TakeOut(InteractionHintWidget widget)
    {
        if (!interactionHintWidgetList.Remove(widget))
            return;
        View.hintContainerGroup.TryRemove(widget.RootElement!);
        CountKeys();
    }

    /// <summary>Those without a key aren't shown, and in a talk only its answers are.</summary>
    void CountKeys()
    {
        var count = 0;
        foreach (var widget in interactionHintWidgetList)
        {
            var key = DialogueManager.IsTalking && widget.OfferKind != OfferKind.Answer ? InteractKey.None : GetInteractKey(count++);
            widget.DisPlay(key != InteractKey.None, key);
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
