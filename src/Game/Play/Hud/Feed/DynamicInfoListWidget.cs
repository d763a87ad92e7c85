/*
 * Moves text widgets between a pool of idle ones and the list of visible messages. AddText takes
 * one from the pool, fills it and appends it; Remove hides it and returns it to the pool, either
 * because its time is up or because the list is too long. The contact card shares the list but is
 * kept in its own field, not in the pool.
 */
namespace Veyra.Play.Hud;

/// <summary>The feed: shows messages for a few seconds, the latest at the bottom. If it is full, the oldest disappears.</summary>
public sealed class DynamicInfoListWidget : UIWidget<DynamicInfoListWidgetView>
{
    const int MaxMessageCount = 5;

    /// <summary>Visible messages, the oldest first.</summary>
    readonly List<IDynamicItem> messageWidgets = [];
    readonly Queue<DynamicInfoWidget> availableWidgets = [];
    DynamicNewContactWidget? dynamicContactWidget;

    public void AddMessage(int messageId) => AddText(widget => widget.ShowMessage(messageId));

    public void AddDynamicMessage(string content, int messageType, float displayTime) =>
        AddText(widget => widget.ShowDynamicMessage(content, messageType, displayTime));

    /// <summary>Shows a new contact. There is only one card for contacts, so it replaces the previous contact.</summary>
    public void AddContactMessage(int contactId)
    {
        // The card is null until OnCreate has made it; contacts that arrive earlier are dropped.
        if (dynamicContactWidget is not { } card)
            return;
        // Taken out first so that the card is not listed twice and moves to the end as the latest
        // message.
        messageWidgets.Remove(card);
        card.ShowMessage(contactId);
        if (card.IsActive)
            Append(card);
    }

    protected override async Task OnCreate()
    {
        var group = View.conGroup;
        // Creates six widgets for five visible messages. With five on display, the sixth takes the
        // new text before Append removes the oldest and frees its widget.
        for (var i = 0; i <= MaxMessageCount; i++)
            if (await UIManager.CreateWidget<DynamicInfoWidget>() is { } widget)
            {
                group.Add(widget.RootElement!);
                availableWidgets.Enqueue(widget);
            }
        dynamicContactWidget = await UIManager.CreateWidget<DynamicNewContactWidget>();
        if (dynamicContactWidget != null)
            group.Add(dynamicContactWidget.RootElement!);
    }

    protected override void OnClear()
    {
        MuiUtil.ClearWidgets(messageWidgets);
        while (availableWidgets.TryDequeue(out var idle))
            idle.Clear();
        dynamicContactWidget?.Clear();
    }

    protected override void OnUpdate(float deltaTime)
    {
        // Runs backwards because Remove shifts the later entries, which have already been updated.
        for (var i = messageWidgets.Count - 1; i >= 0; i--)
        {
            messageWidgets[i].Update(deltaTime);
            if (!messageWidgets[i].IsActive)
                Remove(i);
        }
    }

    void AddText(Action<DynamicInfoWidget> show)
    {
        if (!availableWidgets.TryDequeue(out var widget))
            return;
        show(widget);
        // A widget stays inactive if the message ID is unknown or the text is empty.
        if (widget.IsActive)
            Append(widget);
        else
        {
            MLog.Warning?.Log(LogModule.UI + "DynamicInfoListWidget: widget激活失败，放回对象池");
            availableWidgets.Enqueue(widget);
        }
    }

    void Append(IDynamicItem widget)
    {
        messageWidgets.Add(widget);
        if (messageWidgets.Count > MaxMessageCount)
            Remove(0);
    }

    void Remove(int index)
    {
        var widget = messageWidgets[index];
        messageWidgets.RemoveAt(index);
        widget.HideMessage();
        if (widget is DynamicInfoWidget text)
            availableWidgets.Enqueue(text);
    }
}
