namespace RUI;

/// Notes which events of controls somebody listens to, so that nobody does any more when he has gone.
public sealed class UIEvent
{
    readonly Dictionary<object, Action> eventBases = [];

    /// One listener for each event.
    public void AddEventListener<T>(ControlEvent<T> happened, Action<T> listener)
    {
        if (eventBases.TryAdd(happened, happened.RemoveAllListeners))
            happened.AddListener(listener);
        else
            MLog.Error?.Log(LogModule.UI + "duplicate listener");
    }

    public void OnButton(RButton btn, Action onClick) => AddEventListener(btn.onClick, _ => onClick());

    public void RemoveAllListener()
    {
        foreach (var remove in eventBases.Values)
            remove();
        eventBases.Clear();
    }
}
