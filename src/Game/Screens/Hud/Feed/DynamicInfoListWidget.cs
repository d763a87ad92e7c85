/*
 * Keeps the shown news in order of arrival and reuses a fixed stock of text widgets, beside a
 * single contact card. A text widget goes from the idle queue to the shown list when a message
 * comes. Remove hides it and queues it again when its time is up or a newer entry pushes it out.
 * The card shares the list and its limit but never enters the queue.
 */
using Veyra.Framework.UI;
using Veyra.MLogRuntime;

namespace Veyra.Gameplay.Modules.UI;

/// News for a few seconds, the latest below. The oldest makes room.
public sealed class DynamicInfoListWidget : UIWidget
{
    /// <summary>
    /// Text lines and the contact card count together.
    /// </summary>
    const int MAX_MESSAGE_COUNT = 5;

    /// The oldest first.
    readonly List<DynamicItemWidget> _messageWidgets = [];
    readonly Queue<DynamicInfoWidget> _availableWidgets = [];
    DynamicNewContactWidget? _dynamicContactWidget;

    public override WidgetEnum Name => WidgetEnum.DynamicInfoListWidget;

    public override Type ViewType => typeof(DynamicInfoListWidgetView);

    public void AddMessage(int messageId) => AddText(widget => widget.ShowMessage(messageId));

    public void AddDynamicMessage(string content, int messageType, float displayTime) =>
        AddText(widget => widget.ShowDynamicMessage(content, messageType, displayTime));

    /// There is one card. Shown again, it tells of the later contact alone.
    public void AddContactMessage(int contactId)
    {
        if (_dynamicContactWidget is not { } card)
            return;
        // A card that is already up is taken out first, so that it stands in the list once, at the
        // newest place, and isn't the next to make room.
        _messageWidgets.Remove(card);
        card.ShowMessage(contactId);
        if (card.IsActive)
            Append(card);
    }

    protected override async Task OnCreate()
    {
        var group = ((DynamicInfoListWidgetView)_baseView!).conGroup;
        // One more than may be shown, six for five: Append adds the new line before it removes the
        // oldest, so a widget must still be idle when five lines are up.
        for (var i = 0; i <= MAX_MESSAGE_COUNT; i++)
            if (await UIManager.CreateWidget<DynamicInfoWidget>() is { } widget)
            {
                group.Add(widget.RootElement!);
                _availableWidgets.Enqueue(widget);
            }
        _dynamicContactWidget = await UIManager.CreateWidget<DynamicNewContactWidget>();
        if (_dynamicContactWidget != null)
            group.Add(_dynamicContactWidget.RootElement!);
    }

    protected override void OnClear()
    {
        MuiUtil.ClearWidgets(_messageWidgets);
        while (_availableWidgets.TryDequeue(out var idle))
            idle.Clear();
        _dynamicContactWidget?.Clear();
    }

    protected override void OnUpdate(float deltaTime)
    {
        // Backwards, since Remove moves the later entries down by one and a forward loop would
        // skip the next.
        for (var i = _messageWidgets.Count - 1; i >= 0; i--)
        {
            _messageWidgets[i].Update(deltaTime);
            if (!_messageWidgets[i].IsActive)
                Remove(i);
        }
    }

    void AddText(Action<DynamicInfoWidget> show)
    {
        if (!_availableWidgets.TryDequeue(out var widget))
            return;
        show(widget);
        // An unknown id or an empty text leaves the widget inactive. It goes straight back to the
        // queue, or the stock would shrink with each such message.
        if (widget.IsActive)
            Append(widget);
        else
        {
            MLog.Warning?.Log(LogModule.UI + "DynamicInfoListWidget: widget激活失败，放回对象池");
            _availableWidgets.Enqueue(widget);
        }
    }

    void Append(DynamicItemWidget widget)
    {
        _messageWidgets.Add(widget);
        // One removal is enough, as each call adds one entry: the sixth pushes out index 0, the
        // oldest.
        if (_messageWidgets.Count > MAX_MESSAGE_COUNT)
            Remove(0);
    }

    void Remove(int index)
    {
        var widget = _messageWidgets[index];
        _messageWidgets.RemoveAt(index);
        // This also sets the remaining time to 0. A line pushed out early would otherwise still
        // count as active when AddText takes it again.
        widget.HideMessage();
        if (widget is DynamicInfoWidget text)
            _availableWidgets.Enqueue(text);
    }
}
