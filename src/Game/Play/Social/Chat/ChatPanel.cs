/*
 * Shows one of two tabs in a single list of lines: ShowWorld or ShowPrivate empties the list and
 * fills it from TextChatData. OnOpen loads the widgets and the followed players, builds tabs,
 * input and partners, registers the listeners and at last selects the world tab. New messages
 * arrive as events and are added to the list only if their conversation is the one on screen;
 * otherwise the lines are built from the data when it is opened. Sending goes through
 * TextChatOperation and adds no line here.
 */
using Engine.Interface;
using static Veyra.Play.Social.Chat.TextChatData;

namespace Veyra.Play.Social.Chat;

/// <summary>The chat: the world channel and private conversations.</summary>
public sealed class ChatPanel : UIPanel<ChatView>
{
    readonly Dictionary<int, ChatTabWidget> tabs = [];
    readonly Dictionary<ulong, ChatTabPlayerListItemWidget> partners = [];
    ChatInputWidget? input;
    PlayerQuickMenuWidget? quickMenu;
    /// <summary>
    /// No tab yet. OnSelectTab ignores the current tab, so this value must differ from the tab ids
    /// or the first selection does nothing.
    /// </summary>
    int curTabId = -1;
    /// <summary>
    /// Partner of the private chat, or 0 if none was chosen. It stays while the world tab is shown,
    /// so the private tab returns to the same conversation.
    /// </summary>
    ulong curRoleId;

    static TextChatData Data => StoreManager.TextChat.Data;

    static TextChatOperation Chat => StoreManager.TextChat.Op;

    public void OnSelectTab(int tabId)
    {
        if (tabId == curTabId)
            return;
        curTabId = tabId;
        foreach (var (id, tab) in tabs)
            tab.SetSelected(id == tabId);
        // Drops a draft, so that text for one channel isn't sent to the other.
        input?.ClearInput();
        input?.SetLimitCount(tabId == WORLD_CHANNEL ? WORLD_CHANNEL_LIMIT_COUNT : PRIVATE_CHANNEL_LIMIT_COUNT);
        View.chatTabPlayerWidgetGroup.IsShown = tabId != WORLD_CHANNEL;
        // Without an earlier partner the first in the list is taken; an empty list gives 0, for
        // which ShowPrivate finds no partner and disables the input.
        if (tabId == WORLD_CHANNEL)
            ShowWorld();
        else
            ShowPrivate(curRoleId == 0 ? Data.AllPrivateChatRoleIdToShow.FirstOrDefault() : curRoleId);
        input?.Focus();
    }

    public void OnSelectPlayer(ulong roleId)
    {
        if (roleId != curRoleId)
            ShowPrivate(roleId);
    }

    public void AddPlayer(ulong roleId) => AddPartner(roleId, partners.Count);

    protected override async Task OnOpen()
    {
        SetAsLastSibling();
        TakeInput<CommonUiMode>();
        EventManager.SendEvent(HudEvents.CanPlayerClick, false);
        // Loads the widgets in advance, because most are made later with CreateWidgetSync, which
        // can't wait for them.
        await Task.WhenAll(UIManager.PreloadWidget<ChatTabWidget>(), UIManager.PreloadWidget<ChatTabPlayerListItemWidget>(),
            UIManager.PreloadWidget<ChatPlayerLeftWidget>(), UIManager.PreloadWidget<ChatPlayerRightWidget>(),
            UIManager.PreloadWidget<ChatTipInfoWidget>(), UIManager.PreloadWidget<ChatInputWidget>(), Chat.RequireFollowedPlayer());
        if (!HasView)
            return;
        // Sorts first, because the loop below adds the partners in this order.
        Chat.SortAllRole();
        View.maskButton.onClick += static () => UIManager.Close(PanelEnum.Chat).Forget();
        AddTab(WORLD_CHANNEL, "#世界", "people");
        AddTab(PRIVATE_CHANNEL, "#好友", "chat");
        if ((input = UIManager.CreateWidgetSync<ChatInputWidget>()) != null)
        {
            input.Init(OnSendMsg);
            View.inputAreaGroup.Add(input.RootElement!);
        }
        foreach (var roleId in Data.AllPrivateChatRoleIdToShow)
            AddPlayer(roleId);
        quickMenu = await UIManager.CreateWidget<PlayerQuickMenuWidget>();
        if (quickMenu?.RootElement is { } menu)
            View.chatCanvas.Add(menu);
        View.chatCanvas.On<PointerDownEvent>(_ => quickMenu?.Hide());
        Listen(ChatEvents.UpdateWorldChatMsg, UpdateWorldChatMsg);
        Listen(ChatEvents.UpdatePrivateChatMsg, UpdatePrivateChatMsg);
        // The server sends the earlier messages again after a teleport.
        Listen(ChatEvents.ClearChatWindowMsg, () =>
        {
            if (curTabId == WORLD_CHANNEL)
                ClearLines();
        });
        OnSelectTab(WORLD_CHANNEL);
    }

    protected override void OnClose()
    {
        EventManager.SendEvent(HudEvents.CanPlayerClick, true);
        View.chatDetailScrollView.ClearWidgets();
        View.playersScrollView.ClearWidgets();
        foreach (var tab in tabs.Values)
            tab.Clear();
        input?.Clear();
        quickMenu?.Clear();
    }

    void OnClickPlayerAvatar(UserBaseData user, Element beside)
    {
        quickMenu?.SetTargetPlayer(user);
        quickMenu?.Show(beside.WorldBox.Center);
    }

    void AddTab(int tabId, string text, string sign)
    {
        if (UIManager.CreateWidgetSync<ChatTabWidget>() is not { } tab)
            return;
        tab.Init(tabId, text, sign, OnSelectTab);
        View.chatTabGroup.Add(tab.RootElement!);
        tabs[tabId] = tab;
    }

    void AddPartner(ulong roleId, int place)
    {
        // Does nothing for a partner who is already listed, so there is one entry for each role
        // id.
        if (partners.ContainsKey(roleId) || UIManager.CreateWidgetSync<ChatTabPlayerListItemWidget>() is not { } partner)
            return;
        partner.Init(roleId, OnSelectPlayer);
        partners[roleId] = partner;
        View.playersScrollView.InsertWidgetAt(place, partner);
    }

    void ShowWorld()
    {
        ClearLines();
        // The same constant limits the characters in the input, so a change affects both.
        foreach (var message in Data.WorldChannelMsgList.TakeLast(WORLD_CHANNEL_LIMIT_COUNT))
            AddLine(message, Data.RoleIdToWorldChannelPeopleDic.GetValueOrDefault(message.SenderRoleId));
        GoToEnd();
        input?.SetEnabled(true);
    }

    void ShowPrivate(ulong roleId)
    {
        // Must run before curRoleId changes, or the former partner stays marked.
        if (partners.TryGetValue(curRoleId, out var former))
            former.SetSelected(false);
        curRoleId = roleId;
        ClearLines();
        var isThere = partners.TryGetValue(roleId, out var partner);
        input?.SetEnabled(isThere);
        if (!isThere)
            return;
        partner!.SetSelected(true);
        Chat.ReadPlayerMsg(roleId);
        if (UIManager.CreateWidgetSync<ChatTipInfoWidget>() is { } tip)
            View.chatDetailScrollView.AddWidget(tip);
        var chat = Data.AllPrivateChatDic[roleId];
        foreach (var message in chat.ChatMessages)
            AddLine(message, chat.RoleInfo);
        GoToEnd();
    }

    void ClearLines() => View.chatDetailScrollView.ClearWidgets();

    void GoToEnd() => View.chatDetailScrollView.ScrollToIndex(View.chatDetailScrollView.Count - 1);

    void AddLine(ChatMessageData message, UserBaseData? user)
    {
        if (message.IsOwn)
        {
            if (UIManager.CreateWidgetSync<ChatPlayerRightWidget>() is not { } own)
                return;
            own.Init(message);
            View.chatDetailScrollView.AddWidget(own);
        }
        else if (UIManager.CreateWidgetSync<ChatPlayerLeftWidget>() is { } other)
        {
            other.Init(message, user, OnClickPlayerAvatar);
            View.chatDetailScrollView.AddWidget(other);
        }
    }

    /// <summary>Adds a message. Only scrolls to it if the player is already at the end or has written it himself.</summary>
    void AddNewLine(ChatMessageData message, UserBaseData? user)
    {
        // Checked before the line is added, because the new line moves the end.
        var isAtEnd = View.chatDetailScrollView.IsScrolledToLastIndex() || message.IsOwn;
        AddLine(message, user);
        if (isAtEnd)
            GoToEnd();
    }

    void UpdateWorldChatMsg(ChatMessageData message)
    {
        if (curTabId != WORLD_CHANNEL)
            return;
        AddNewLine(message, Data.RoleIdToWorldChannelPeopleDic.GetValueOrDefault(message.SenderRoleId));
        // Keeps the list at the limit: the line that exceeds it pushes out the oldest one. That is
        // fetched before its removal, because index 0 then means the next line.
        if (View.chatDetailScrollView.Count <= WORLD_CHANNEL_LIMIT_COUNT)
            return;
        var oldest = View.chatDetailScrollView.Widgets[0];
        View.chatDetailScrollView.RemoveWidgetAt(0);
        oldest.Clear();
    }

    void UpdatePrivateChatMsg(ulong roleId, ChatMessageData message)
    {
        // A new partner is put at the top; his lines are drawn only when he is selected.
        if (!partners.TryGetValue(roleId, out var partner))
        {
            AddPartner(roleId, place: 0);
            return;
        }
        partner.SetMsg(message.Message);
        // The conversation on screen is marked as read at once and keeps its place in the list.
        // Otherwise the partner gets his dot updated and moves to the top.
        if (curTabId == PRIVATE_CHANNEL && roleId == curRoleId)
        {
            AddNewLine(message, Data.AllPrivateChatDic[roleId].RoleInfo);
            Chat.ReadPlayerMsg(roleId);
            return;
        }
        partner.UpdateRedDot();
        partner.SetAsFirstSibling();
    }

    void OnSendMsg(string text)
    {
        // ChatInputWidget sends blank text too, so it is dropped here.
        if (string.IsNullOrWhiteSpace(text))
            return;
        if (curTabId == WORLD_CHANNEL)
            Chat.SendWorldMsg(text);
        else
            Chat.SendPrivateMsg(text, curRoleId);
    }
}
