using Veyra.Protocol;

namespace Veyra.Base.Framework;

/// Listens to events, keys and records, and stops with all of it at once: nobody unsubscribes by hand. Screens, widgets,
/// managers and cameras are listeners; whoever can't be one has one.
public class EventListener
{
    readonly List<(Action Begin, Action End)> all = [];

    /// Off, it keeps in mind what it wants to hear, for who is switched on and off again and again.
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

    /// It listens to something.
    public bool IsBusy => all.Count > 0;

    protected int ListenCount => all.Count;

    /// Whoever has ended listens to nothing new, also when he was still waiting for something before he could begin.
    protected virtual bool CanListen => true;

    public void Listen<TAction>(EventKey<TAction> key, TAction handler) where TAction : Delegate =>
        Add(() => EventManager.Subscribe(key, handler), () => EventManager.Unsubscribe(key, handler));

    /// To what the server says unasked.
    public void Listen<T>(Command<T> push, Action<T> handler) where T : class, PbObj, new() =>
        Add(() => NetManager.Subscribe(push, handler), () => NetManager.Unsubscribe(push, handler));

    public void Listen(IData data, DataSignalType signal, Action handler) =>
        Add(() => data.Listen(signal, handler), () => data.UnListen(signal, handler), data);

    public void Listen<T>(IData data, DataSignalType signal, Action<T> handler) =>
        Add(() => data.Listen(signal, handler), () => data.UnListen(signal, handler), data);

    public void Listen<T1, T2>(IData data, DataSignalType signal, Action<T1, T2> handler) =>
        Add(() => data.Listen(signal, handler), () => data.UnListen(signal, handler), data);

    /// To a name of InputEventId.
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

    /// Goes on with the first ones.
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
        // A record that has gone back to its pool has no listeners any more.
        all.Add((begin, data == null ? end : () =>
        {
            if (!data.IsDisposed)
                end();
        }));
        if (IsListening)
            begin();
    }
}
