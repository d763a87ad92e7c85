/*
 * Keeps hints in a list whose order decides which key each one answers. AddInteractTip creates a
 * widget, puts it at the end and returns the number with which ClearClientInteractTip takes it out
 * again. Both change the list and hintContainerGroup together, so that the order on screen matches
 * the keys. OnOpen preloads the widget that AddInteractTip creates synchronously, and OnClose
 * clears what is left.
 */
using Engine;
using Engine.Interface;
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// What can be done here, one under the other. The first three answer the keys F, G and H.
[StandIn("things to pick up, and what the server and things in the world offer")]
public sealed class InteractionHintPCPanel : UIPanel
{
    readonly List<InteractionHintWidget> _interactionHintWidgetList = [];
    /// <summary>
    /// Raised before it is given out, so the first number is 1 and none collides with the values
    /// below 1 that clear everything.
    /// </summary>
    int _clientInteractTipId;

    public override PanelEnum Name => PanelEnum.InteractionHintPC;

    public override Type ViewType => typeof(InteractionHintPCView);

    InteractionHintPCView View => (InteractionHintPCView)_baseView!;

    /// <summary>
    /// Index 0 gives F, 1 gives G, 2 gives H, and 3 or more None. It counts on None being the first
    /// member of InteractKey.
    /// </summary>
    public static InteractKey GetInteractKey(int index) => index < 3 ? (InteractKey)(index + 1) : InteractKey.None;

    /// Gives its number, or -1 when it can't be shown.
    public int AddInteractTip(string desc, string icon, Action onClick)
    {
        if (UIManager.CreateWidgetSync<InteractionHintWidget>() is not { RootElement: { } root } widget)
            return -1;
        widget.ClientInteractTipId = ++_clientInteractTipId;
        View.hintContainerGroup.Add(root);
        _interactionHintWidgetList.Add(widget);
        // The widget is already in the list, so its index is the count less one. Nobody waits for
        // the picture; the hint shows itself when it has come.
        widget.SetData(desc, icon, onClick, GetInteractKey(_interactionHintWidgetList.Count - 1)).Forget();
        return widget.ClientInteractTipId;
    }

    /// All of them for a number below 1.
    public void ClearClientInteractTip(int id)
    {
        // Backwards, since RemoveAt shifts those behind it and a forward loop would skip one.
        for (var i = _interactionHintWidgetList.Count - 1; i >= 0; i--)
            if (_interactionHintWidgetList[i] is var widget && (id < 1 || widget.ClientInteractTipId == id))
            {
                _interactionHintWidgetList.RemoveAt(i);
                View.hintContainerGroup.TryRemove(widget.RootElement!);
                widget.Clear();
            }
        UpdateInteractKey();
    }

    public bool IsHaveClientInteractTip() => _interactionHintWidgetList.Count > 0;

    public void LeftContainer() => MoveContainers(25, 30);

    public void RightContainer() => MoveContainers(55, 60);

    protected override async Task OnOpen()
    {
        View.itemtContainerGroup.Style.Display = Display.None;
        MuiUtil.DisableAllPickingEvent(View.hintContainerGroup, exceptButton: true);
        RightContainer();
        await UIManager.PreloadWidget(WidgetEnum.InteractionHintWidget);
    }

    protected override void OnClose() => MuiUtil.ClearWidgets(_interactionHintWidgetList);

    /// Those behind one that left move up.
    void UpdateInteractKey()
    {
        // With three hints, taking out the first turns G into F and H into G, and a fourth one
        // gets H.
        for (var i = 0; i < _interactionHintWidgetList.Count; i++)
            _interactionHintWidgetList[i].DisPlay(true, GetInteractKey(i));
    }

    void MoveContainers(float items, float hints)
    {
        View.itemtContainerGroup.Style.Left = Length.Percent(items);
        View.hintContainerGroup.Style.Left = Length.Percent(hints);
    }
}
