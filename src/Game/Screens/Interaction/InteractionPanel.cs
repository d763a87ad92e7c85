/*
 * Hangs interaction tips in one floating element and moves that element each late update to the
 * screen position of the followed transform. Make creates a widget inside the element, and Add
 * fills it, shows it and lists it for HideInfo. All tips share one _followTransform, so a call
 * that changes it moves all of them. The tip for shops and NPCs is a single widget made in OnOpen,
 * which ShowGetIn shows and hides, also in answer to events.
 */
using Engine;
using Engine.Interface;
using Engine.Physics;
using Veyra.Framework.Manager;
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// Tips that hang beside a thing of the world and go with it.
[StandIn("tips for what designers let one pick up, and for vehicles to repair")]
public sealed class InteractionPanel : UIPanel
{
    /// Over the middle of the thing, in metres.
    const float Raise = 0.5f;

    readonly Element _floatTogetherVisualElement = new() { Picking = Picking.Ignore };
    readonly List<UIWidget> widgets = [];
    /// <summary>
    /// Reused for shops and NPCs and not listed in widgets, so HideInfo doesn't remove it. Null
    /// until OnOpen has made it.
    /// </summary>
    InteractGetInWidget? _getInWidget;

    /// Without one the tips stay where they are.
    public Transform? _followTransform;

    public override PanelEnum Name => PanelEnum.Interaction;

    public override Type ViewType => typeof(InteractionView);

    /// Instead of all that was shown before.
    public void ShowInfo(InteractInfo info, Transform? followTrans) => ShowInfo([info], followTrans);

    public void ShowInfo(InteractInfo[] infos, Transform? followTrans)
    {
        // HideInfo sets _followTransform to null, so the new transform has to be stored after it.
        HideInfo();
        _followTransform = followTrans;
        foreach (var info in infos)
            Add(info with { title = null });
    }

    /// Beside what is shown. Without a transform it hangs where the others do.
    public void AddInfo(InteractInfo info, Transform? followTrans, Action? clickAction)
    {
        // Null keeps the transform that is followed already, unlike in ShowInfo, where null ends
        // the following.
        _followTransform = followTrans ?? _followTransform;
        if (Add(info) is { } widget && clickAction != null)
            widget.onClick += clickAction;
    }

    public void AddInfo(InteractInfo info, Transform? followTrans, Action<int, string>? clickAction, int commandId, string abilityId)
    {
        _followTransform = followTrans ?? _followTransform;
        // Without a widget there is nothing to carry the command, but the followed transform has
        // changed by then.
        if (Add(info) is not { } widget)
            return;
        (widget.CommandId, widget.AbilityId) = (commandId, abilityId);
        if (clickAction != null)
            widget.onClickCommand += clickAction;
    }

    /// <summary>
    /// Gives the widget back so that the caller can attach its own handling, or null when it can't
    /// be made. It is listed like the others, so HideInfo takes it away too.
    /// </summary>
    public InteractTipHoldWidget? AddHoldInfo(InteractInfo info, Transform? followTrans)
    {
        _followTransform = followTrans ?? _followTransform;
        if (Make<InteractTipHoldWidget>() is not { } widget)
            return null;
        widget.SetInteractInfo(info.desc, info.buttonDesc, null, 1);
        widgets.Add(widget);
        return widget;
    }

    public void HideInfo()
    {
        _followTransform = null;
        // Only the roots of the listed tips leave the shared element; the element itself stays for
        // the next ones.
        foreach (var widget in widgets)
            _floatTogetherVisualElement.Remove(widget.RootElement!);
        MuiUtil.ClearWidgets(widgets);
    }

    /// <summary>
    /// Leaves _followTransform alone, so the tip appears wherever the shared element is at the
    /// time.
    /// </summary>
    public void ShowEnterShopTip(bool canEnter) => ShowGetIn(canEnter, "E");

    public void OnPlayerInteractWithNpc(Transform? npcTransform)
    {
        // Null does two things: it ends the following and hides the tip. OnHideInteractTips relies
        // on that.
        _followTransform = npcTransform;
        ShowGetIn(npcTransform != null, "F");
    }

    public void OnHideInteractTips() => OnPlayerInteractWithNpc(null);

    /// <summary>
    /// Works on the opacity of the whole panel, so the display and visibility of each tip are the
    /// same after the cutscene as before it.
    /// </summary>
    public void OnCutSceneShow(bool show) => RootElement!.Style.Opacity = show ? 0 : 1;

    protected override async Task OnOpen()
    {
        _floatTogetherVisualElement.AddClass("floating-tips");
        ((InteractionView)_baseView!).InteractionCanvas.Add(_floatTogetherVisualElement);
        // Make creates widgets synchronously, so both kinds that it is used for are loaded
        // beforehand.
        await Task.WhenAll(UIManager.PreloadWidget(WidgetEnum.InteractGetInWidget), UIManager.PreloadWidget(WidgetEnum.InteractTipHoldWidget));
        _getInWidget = Make<InteractGetInWidget>();
        // Subscribed only after _getInWidget has been made, so that an event finds the tip ready.
        // OnClose must name the same handlers to take them off again.
        EventManager.Subscribe<bool>(EventId.ShowCutScene, OnCutSceneShow);
        EventManager.Subscribe<Transform?>(EventId.EShowNpcInteractUI, OnPlayerInteractWithNpc);
        EventManager.Subscribe(EventId.EHideNpcInteractUI, OnHideInteractTips);
    }

    protected override void OnClose()
    {
        EventManager.Unsubscribe<bool>(EventId.ShowCutScene, OnCutSceneShow);
        EventManager.Unsubscribe<Transform?>(EventId.EShowNpcInteractUI, OnPlayerInteractWithNpc);
        EventManager.Unsubscribe(EventId.EHideNpcInteractUI, OnHideInteractTips);
        HideInfo();
        _getInWidget?.Clear();
    }

    protected override void OnLateUpdate()
    {
        // Without a living transform the element keeps its last place and visibility.
        if (_followTransform.Alive() is not { } followed)
            return;
        // Takes the centre of the collider, or the position when there is none. A centre at a
        // height of 1.2 gives a point at 1.7 once Raise is added.
        var middle = followed.Object.Get<Collider>()?.Bounds.Center ?? followed.Position;
        var style = _floatTogetherVisualElement.Style;
        var isSeen = MuiUtil.CalcWorldPosToUiPos(middle with { Y = middle.Y + Raise }, out var place);
        // Hidden while the point can't be seen on the screen; the place is then not applied, so
        // the old one stays until the point is seen again.
        style.Visibility = isSeen ? Visibility.Visible : Visibility.Hidden;
        if (isSeen)
            (style.Left, style.Top) = (place.X, place.Y);
    }

    InteractGetInWidget? Add(InteractInfo info)
    {
        if (Make<InteractGetInWidget>() is not { } widget)
            return null;
        widget.SetInteractInfo(info.desc, info.buttonDesc, info.title, 1, false);
        widget.ShowWidget();
        widgets.Add(widget);
        return widget;
    }

    /// <summary>
    /// Puts the new widget into the shared element but not into widgets. Whoever wants HideInfo to
    /// remove it must list it, as Add and AddHoldInfo do.
    /// </summary>
    T? Make<T>() where T : UIWidget, new()
    {
        var widget = UIManager.CreateWidgetSync<T>();
        if (widget != null)
            _floatTogetherVisualElement.Add(widget.RootElement!);
        return widget;
    }

    /// <summary>
    /// The text is the same for shops and NPCs; only the key differs. Does nothing while
    /// _getInWidget is null.
    /// </summary>
    void ShowGetIn(bool isShown, string key)
    {
        if (isShown)
            _getInWidget?.SetInteractInfo("#互动", key, null, 1, false);
        if (isShown)
            _getInWidget?.ShowWidget();
        else
            _getInWidget?.HideWidget();
    }
}
