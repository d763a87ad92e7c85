/*
 * Keeps a group of tip widgets inside one floating element and moves that element, once per late
 * update, to the screen position just above the followed object. ShowInfo empties the group first,
 * while AddInfo and AddHoldInfo append to it; HideInfo empties it and stops the following. The
 * get-in tip shares the floating element but is created once in OnOpen, and is shown and hidden
 * separately.
 */
using Engine.Interface;
using Engine.Physics;

namespace Veyra.Play.Offers;

/// <summary>Shows tips that follow an object in the world.</summary>
public sealed class InteractionPanel : UIPanel<InteractionView>
{
    /// <summary>Height in metres of the tips above the object's centre.</summary>
    const float Raise = 0.5f;

    readonly Element floatTogetherVisualElement = new() { Picking = Picking.Ignore };
    /// <summary>
    /// Tips that HideInfo removes. The get-in tip isn't among them, so it survives a change of
    /// tips.
    /// </summary>
    readonly List<UIWidget> widgets = [];
    InteractGetInWidget? getInWidget;

    /// <summary>Object that the tips follow; null to keep their position.</summary>
    public Transform? followTransform;

    /// <summary>Shows a tip in place of all others.</summary>
    public void ShowInfo(InteractInfo info, Transform? followTrans) => ShowInfo([info], followTrans);

    public void ShowInfo(InteractInfo[] infos, Transform? followTrans)
    {
        // Must come before the assignment below, because it sets followTransform to null.
        HideInfo();
        followTransform = followTrans;
        foreach (var info in infos)
            Add(info with { title = null });
    }

    /// <summary>Adds a tip. If <paramref name="followTrans"/> is null, the tips keep following the same object.</summary>
    public void AddInfo(InteractInfo info, Transform? followTrans, Action? clickAction)
    {
        followTransform = followTrans ?? followTransform;
        if (Add(info) is { } widget && clickAction != null)
            widget.onClick += clickAction;
    }

    /// <summary>
    /// If the widget can't be created, the tips still switch to the new object, but no handler is
    /// attached.
    /// </summary>
    public void AddInfo(InteractInfo info, Transform? followTrans, Action<int, string>? clickAction, int commandId, string abilityId)
    {
        followTransform = followTrans ?? followTransform;
        if (Add(info) is not { } widget)
            return;
        widget.CommandId = commandId;
        widget.AbilityId = abilityId;
        if (clickAction != null)
            widget.onClickCommand += clickAction;
    }

    /// <summary>
    /// Returns the widget for the caller to use, or null if it can't be created. It stays in the
    /// panel's list, so the next HideInfo or ShowInfo clears it.
    /// </summary>
    public InteractTipHoldWidget? AddHoldInfo(InteractInfo info, Transform? followTrans)
    {
        followTransform = followTrans ?? followTransform;
        if (Make<InteractTipHoldWidget>() is not { } widget)
            return null;
        widget.SetInteractInfo(info.desc, info.buttonDesc, null, 1);
        widgets.Add(widget);
        return widget;
    }

    public void HideInfo()
    {
        followTransform = null;
        foreach (var widget in widgets)
            floatTogetherVisualElement.Remove(widget.RootElement!);
        MuiUtil.ClearWidgets(widgets);
    }

    public void ShowEnterShopTip(bool canEnter) => ShowGetIn(canEnter, "E");

    /// <summary>
    /// Uses the opacity of the whole panel, because OnLateUpdate keeps rewriting the visibility of
    /// the floating element.
    /// </summary>
    public void OnCutSceneShow(bool show) => RootElement!.Style.Opacity = show ? 0 : 1;

    protected override async Task OnOpen()
    {
        floatTogetherVisualElement.AddClass("floating-tips");
        View.InteractionCanvas.Add(floatTogetherVisualElement);
        await Task.WhenAll(UIManager.PreloadWidget(WidgetEnum.InteractGetInWidget),
            UIManager.PreloadWidget(WidgetEnum.InteractTipHoldWidget));
        // Until the preloading above ends this is null, and ShowEnterShopTip does nothing.
        getInWidget = Make<InteractGetInWidget>();
        Listen(MissionEvents.ShowCutScene, OnCutSceneShow);
    }

    protected override void OnClose()
    {
        HideInfo();
        getInWidget?.Clear();
    }

    protected override void OnLateUpdate()
    {
        // Without an object to follow, the last position and visibility stay as they are.
        if (followTransform.Alive() is not { } followed)
            return;
        // Objects without a collider use their own position. With a centre at height 1.2, the tips
        // aim at 1.7.
        var middle = followed.Object.Get<Collider>()?.Bounds.Center ?? followed.Position;
        var style = floatTogetherVisualElement.Style;
        var isSeen = MuiUtil.CalcWorldPosToUiPos(middle with { Y = middle.Y + Raise }, out var place);
        style.Visibility = isSeen ? Visibility.Visible : Visibility.Hidden;
        if (isSeen)
        {
            style.Left = place.X;
            style.Top = place.Y;
        }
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
    /// Attaches the widget to the floating element but doesn't list it: the caller adds it to
    /// widgets or clears it itself, as OnClose does with getInWidget.
    /// </summary>
    T? Make<T>() where T : UIWidget, new()
    {
        var widget = UIManager.CreateWidgetSync<T>();
        if (widget != null)
            floatTogetherVisualElement.Add(widget.RootElement!);
        return widget;
    }

    void ShowGetIn(bool isShown, string key)
    {
        if (isShown)
            getInWidget?.SetInteractInfo("#互动", key, null, 1, false);
        if (isShown)
            getInWidget?.ShowWidget();
        else
            getInWidget?.HideWidget();
    }
}
