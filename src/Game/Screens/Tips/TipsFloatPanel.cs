/*
 * Holds the notes that lie over the other screens: a message, an announcement, a wait, an
 * invitation and toasts for items. OnOpen creates the four single widgets one after the other, so
 * a caller may come before its widget exists, and the widget is then skipped. Toasts are made when
 * needed and used again once hidden. OnUpdate passes the time on to the widgets that need it and
 * counts down the message itself.
 */
using Engine;
using Engine.Interface;
using Veyra.Framework.Manager;
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// Short notes over everything else. Pointers go through them, but for what wants an answer.
public sealed class TipsFloatPanel : UIPanel
{
    const float NotificationTime = 2;

    readonly List<NewItemToastWidget> _newItemToastWidgets = [];
    NotificationWidget? _notificationWidget;
    FloatAnnouncementWidget? _floatAnnouncementWidget;
    MatchingCDWidget? _matchingCDWidget;
    TeamInvitationWidget? _teamInvitationWidget;
    /// <summary>
    /// Time left for the message. Infinity less a frame is still infinity, so a message without
    /// autoHide stays until HideNotification or a later message.
    /// </summary>
    float hideNotificationIn;

    public override PanelEnum Name => PanelEnum.TipsFloat;

    public override Type ViewType => typeof(TipsFloatView);

    TipsFloatView View => (TipsFloatView)_baseView!;

    public void SetNotification(string tips, bool autoHide)
    {
        if (_notificationWidget == null)
            return;
        _notificationWidget.SetNotification(tips);
        _notificationWidget.RootElement!.Style.Display = Display.Flex;
        // Each message starts the time afresh, so one that replaces another still gets its full
        // NotificationTime.
        hideNotificationIn = autoHide ? NotificationTime : float.PositiveInfinity;
    }

    public void HideNotification()
    {
        if (_notificationWidget != null)
            _notificationWidget.RootElement!.Style.Display = Display.None;
    }

    /// What the player waits for, until its group is hidden.
    public void SetInfo(string tips, string time, Action? clickAction)
    {
        _matchingCDWidget?.SetInfo(tips, time, clickAction);
        View.matchingCDGroup.Style.Display = Display.Flex;
    }

    public void SetImage(string leftImage, string rightImage) => _matchingCDWidget?.SetImage(leftImage, rightImage);

    public void SetTeamInvitation(LittlePopInfo info)
    {
        if (_teamInvitationWidget == null)
            return;
        View.teamInvitationGroup.Style.Display = Display.Flex;
        // The widget calls this when it is answered, runs out or gives way to loading. The group
        // is hidden, not the widget, because PlaceIn hid the group too.
        _teamInvitationWidget.SetTeamInvitation(info, () => View.teamInvitationGroup.Style.Display = Display.None);
    }

    public async Task SetGetItem(int itemId, int num)
    {
        // A hidden toast is taken first, so a new one is made only when those in the list are all
        // up.
        var toast = _newItemToastWidgets.Find(toast => !toast.IsShow);
        if (toast == null)
        {
            // isOpen is asked after the wait, as the panel may have closed meanwhile and nothing
            // should be added to it then.
            if (await UIManager.CreateWidget<NewItemToastWidget>() is not { } made || !isOpen)
                return;
            toast = made;
            AddQuiet(View.newItemToastGroup, toast);
            _newItemToastWidgets.Add(toast);
        }
        toast.SetGetItemTip(itemId, num);
    }

    public void HandleMarqueePushSystemMessageType(string msg) => _floatAnnouncementWidget?.SetInfo(msg, -1);

    protected override async Task OnOpen()
    {
        MuiUtil.DisableAllPickingEvent(RootElement!, false);
        // Subscribed before the first wait, so a message can arrive while _floatAnnouncementWidget
        // is still null; the handler then drops it.
        EventManager.Subscribe<string>(EventId.MarqueePushSystemMessageType, HandleMarqueePushSystemMessageType);
        _notificationWidget = await Place<NotificationWidget>();
        _floatAnnouncementWidget = await Place<FloatAnnouncementWidget>();
        _matchingCDWidget = await PlaceIn<MatchingCDWidget>(View.matchingCDGroup);
        _teamInvitationWidget = await PlaceIn<TeamInvitationWidget>(View.teamInvitationGroup);
    }

    /// <summary>
    /// Must name the same method as OnOpen does, or the subscription would outlive the panel.
    /// </summary>
    protected override void OnClose() => EventManager.Unsubscribe<string>(EventId.MarqueePushSystemMessageType, HandleMarqueePushSystemMessageType);

    protected override void OnClear()
    {
        MuiUtil.ClearWidgets(_newItemToastWidgets);
        _notificationWidget?.Clear();
        _floatAnnouncementWidget?.Clear();
        _matchingCDWidget?.Clear();
        _teamInvitationWidget?.Clear();
    }

    protected override void OnUpdate(float deltaTime)
    {
        // Counts only while time is left, so the hide comes once. With 0.01 left and a frame of
        // 0.016 it goes to -0.006 and hides, and the next frame stops at the first condition.
        if (hideNotificationIn > 0 && (hideNotificationIn -= deltaTime) <= 0)
            HideNotification();
        _floatAnnouncementWidget?.Update(deltaTime);
        _teamInvitationWidget?.Update(deltaTime);
        foreach (var toast in _newItemToastWidgets)
            toast.Update(deltaTime);
    }

    /// <summary>
    /// Gives null when the widget can't be made, so the fields stay nullable and their users ask
    /// first.
    /// </summary>
    async Task<T?> Place<T>() where T : UIWidget, new()
    {
        var widget = await UIManager.CreateWidget<T>();
        if (widget != null)
            AddQuiet(View.notificationGroup, widget);
        return widget;
    }

    /// Hidden with its group. Its buttons hear pointers.
    static async Task<T?> PlaceIn<T>(Element group) where T : UIWidget, new()
    {
        // Hidden before the wait, so that the empty group isn't seen while its widget is being
        // made.
        group.Style.Display = Display.None;
        var widget = await UIManager.CreateWidget<T>();
        if (widget != null)
            group.Add(widget.RootElement!);
        return widget;
    }

    static void AddQuiet(Element group, UIWidget widget)
    {
        // OnOpen did this for the panel before the widget was part of it, so the widget needs it
        // for itself.
        MuiUtil.DisableAllPickingEvent(widget.RootElement!, false);
        widget.RootElement!.Style.Display = Display.None;
        group.Add(widget.RootElement);
    }
}
