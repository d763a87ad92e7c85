using Veyra.Protocol;

namespace Veyra.Base.Framework;

/// <summary>
/// Subscribes to events, keys and records, and unsubscribes from all of them at once. Screens, widgets, managers and cameras derive from
/// this class; other classes hold an instance of it.
/// </summary>
public class EventListener
{
    readonly List<(Action Begin, Action End)> all = [];

    /// <summary>
    /// Whether the subscriptions are active. If set to false, they are suspended, and resume when it is set to true again.
    /// </summary>
    public bool IsListening
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            foreach (var (begin, end) in all)
                (value ? begin : end)();
        }
    } = true;

    /// <summary>Whether there are any subscriptions.</summary>
    public bool IsBusy => all.Count > 0;

    protected int ListenCount => all.Count;

    /// <summary>
    /// Whether new subscriptions are accepted. False once the listener has ended, which may happen while it awaits something.
    /// </summary>
    protected virtual bool CanListen => true;

    public void Listen<TAction>(EventKey<TAction> key, TAction handler) where TAction : Delegate =>
        Add(() => EventManager.Subscribe(key, handler), () => EventManager.Unsubscribe(key, handler));

    /// <summary>Listens to a message that the server sends without a request.</summary>
    public void Listen<T>(Command<T> push, Action<T> handler) where T : class, PbObj, new() =>
        Add(() => NetManager.Subscribe(push, handler), () => NetManager.Unsubscribe(push, handler));

    public void Listen(IData data, DataSignalType signal, Action handler) =>
        Add(() => data.Listen(signal, handler), () => data.UnListen(signal, handler), data);

    public void Listen<T>(IData data, DataSignalType signal, Action<T> handler) =>
        Add(() => data.Listen(signal, handler), () => data.UnListen(signal, handler), data);

    public void Listen<T1, T2>(IData data, DataSignalType signal, Action<T1, T2> handler) =>
        Add(() => data.Listen(signal, handler), () => data.UnListen(signal, handler), data);

    /// <summary>Listens to an input event, named by a constant of <see cref="InputEventId"/>.</summary>
    public void ListenInput(string name, Action handler)
    {
        var events = InputManager.InputEvent;
        Add(() => events.Subscribe(name, handler), () => events.Unsubscribe(name, handler));
    }

    public void ListenInput<T>(string name, Action<T> handler)
    {
        var events = InputManager.InputEvent;
        Add(() => events.Subscribe(name, handler), () => events.Unsubscribe(name, handler));
    }

    public void StopListening() => StopListening(0);

    /// <summary>Ends all subscriptions except the first <paramref name="keep"/>.</summary>
    protected void StopListening(int keep)
    {
        while (all.Count > keep)
        {
            var end = all[^1].End;
            all.RemoveAt(all.Count - 1);
            if (IsListening)
                end();
        }
    }

    void Add(Action begin, Action end, IData? data = null)
    {
        if (!CanListen)
            return;
        // A record that was returned to its pool has no listeners left.
        all.Add((begin, data == null ? end : () =>
        {
            if (!data.IsDisposed)
                end();
        }));
        if (IsListening)
            begin();
    }
}
