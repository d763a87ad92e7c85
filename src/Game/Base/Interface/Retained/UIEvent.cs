namespace RUI;

/// <summary>Remembers the events of controls to which a panel listens, and removes all listeners when the panel closes.</summary>
public sealed class UIEvent
{
    readonly Dictionary<object, Action> eventBases = [];

    /// <summary>Adds a listener. Each event can only have one.</summary>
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
