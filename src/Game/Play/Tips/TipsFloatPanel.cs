using System.Text;
using Engine.Interface;
using Veyra.Protocol;

namespace Veyra.Play.Tips;

/// <summary>Short messages above everything else. Clicks pass through them, except for those that need an answer.</summary>
public sealed class TipsFloatPanel : UIPanel<TipsFloatView>
{
    /// <summary>Shortest time in seconds for which a message is shown.</summary>
    const float NotificationTime = 3.5f;

    /// <summary>
    /// Seconds of reading time per byte of the text. Bytes work for both languages: a Chinese character has three and takes as long to read
    /// as three letters.
    /// </summary>
    const float ReadingTime = 0.08f;

    /// <summary>Distance between messages and the questions above them, in canvas pixels.</summary>
    const float Gap = 12;

    readonly List<NewItemToastWidget> newItemToastWidgets = [];
    NotificationWidget? notificationWidget;
    FloatAnnouncementWidget? floatAnnouncementWidget;
    MatchingCDWidget? matchingCDWidget;
    TeamInvitationWidget? teamInvitationWidget;
    float hideNotificationIn;

    /// <summary>
    /// Message that stays until <see cref="HideNotification"/>, such as the keys for answering a call. It returns after passing messages.
    /// </summary>
    string? lasting;

    public void SetNotification(string tips, bool autoHide)
    {
        if (notificationWidget == null)
            return;
        if (!autoHide)
            lasting = tips;
        notificationWidget.SetNotification(tips);
        notificationWidget.RootElement!.IsShown = true;
        hideNotificationIn = autoHide ? Math.Max(NotificationTime,
            Encoding.UTF8.GetByteCount(LocalizationManager.GetString(tips)) * ReadingTime) : float.PositiveInfinity;
    }

    public void HideNotification()
    {
        lasting = null;
        if (notificationWidget != null)
            notificationWidget.RootElement!.IsShown = false;
    }

    /// <summary>Shows how long the player has to wait, until <see cref="HideInfo"/> is called.</summary>
    public void SetInfo(string tips, string time, Action? clickAction)
    {
        matchingCDWidget?.SetInfo(tips, time, clickAction);
        View.matchingCDGroup.IsShown = true;
    }

    public void HideInfo() => View.matchingCDGroup.IsShown = false;

    public void SetImage(string leftImage, string rightImage) => matchingCDWidget?.SetImage(leftImage, rightImage);

    public bool IsTeamInvitationShown => View.teamInvitationGroup.IsShown;

    public void SetTeamInvitation(LittlePopInfo info)
    {
        if (teamInvitationWidget == null)
            return;
        AudioManager.PlayMessageSound();
        // The invitation also ends when this panel is closed, and View is then null.
        var group = View.teamInvitationGroup;
        group.IsShown = true;
        teamInvitationWidget.SetTeamInvitation(info, () => group.IsShown = false);
    }

    public async Task SetGetItem(int itemId, int num)
    {
        var toast = newItemToastWidgets.Find(toast => !toast.IsShow);
        if (toast == null)
        {
            if (await UIManager.CreateWidget<NewItemToastWidget>() is not { } made || !isOpen)
                return;
            toast = made;
            AddQuiet(View.newItemToastGroup, toast);
            newItemToastWidgets.Add(toast);
        }
        toast.SetGetItemTip(itemId, num);
    }

    public void HandleMarqueePushSystemMessageType(string msg) => floatAnnouncementWidget?.SetInfo(msg, -1);

    protected override async Task OnOpen()
    {
        MuiUtil.DisableAllPickingEvent(RootElement!, false);
        Listen(TipEvents.MarqueePushSystemMessageType, HandleMarqueePushSystemMessageType);
        Listen(HudEvents.ShowMainHud, () => RootElement!.SetClass("below-clock", SceneManager.UniverseType == SceneTypeEnumProto.Dungeon));
        notificationWidget = await Place<NotificationWidget>();
        floatAnnouncementWidget = await Place<FloatAnnouncementWidget>();
        matchingCDWidget = await PlaceIn<MatchingCDWidget>(View.matchingCDGroup);
        teamInvitationWidget = await PlaceIn<TeamInvitationWidget>(View.teamInvitationGroup);
    }

    protected override void OnClear()
    {
        MuiUtil.ClearWidgets(newItemToastWidgets);
        notificationWidget?.Clear();
        floatAnnouncementWidget?.Clear();
        matchingCDWidget?.Clear();
        teamInvitationWidget?.Clear();
    }

    protected override void OnUpdate(float deltaTime)
    {
        // An invitation must also end while a loading screen or a cut scene hides this panel.
        teamInvitationWidget?.Update(deltaTime);
        RootElement!.Style.Opacity = Attention.IsElsewhere ? 0 : 1;
        if (Attention.IsElsewhere)
            return;
        View.notificationGroup.Style.Top = LittlePopPanel.Bottom is > 0 and var bottom ? bottom + Gap : null;
        if (hideNotificationIn > 0 && (hideNotificationIn -= deltaTime) <= 0)
            if (lasting != null)
                SetNotification(lasting, false);
            else
                HideNotification();
        floatAnnouncementWidget?.Update(deltaTime);
        foreach (var toast in newItemToastWidgets)
            toast.Update(deltaTime);
    }

    async Task<T?> Place<T>() where T : UIWidget, new()
    {
        var widget = await UIManager.CreateWidget<T>();
        if (widget != null)
            AddQuiet(View.notificationGroup, widget);
        return widget;
    }

    /// <summary>Creates a widget in a hidden group. Its buttons can be clicked.</summary>
    static async Task<T?> PlaceIn<T>(Element group) where T : UIWidget, new()
    {
        group.IsShown = false;
        var widget = await UIManager.CreateWidget<T>();
        if (widget != null)
            group.Add(widget.RootElement!);
        return widget;
    }

    static void AddQuiet(Element group, UIWidget widget)
    {
        MuiUtil.DisableAllPickingEvent(widget.RootElement!, false);
        widget.RootElement!.IsShown = false;
        group.Add(widget.RootElement);
    }
}
