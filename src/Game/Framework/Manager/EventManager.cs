/*
 * Passes named events from senders to listeners through one shared EventCenter. Subscribe,
 * Unsubscribe and SendEvent hand straight on to it, with overloads for up to four arguments.
 * SendEventLater fetches the listeners at once but puts the call into a queue, which OnLateUpdate
 * empties in the order of sending. Clear drops what still waits there.
 */
using Veyra.Framework.Core;
using Veyra.Framework.Lib;
using Veyra.MLogRuntime;

namespace Veyra.Framework.Manager;

/// The game-wide events. A later send reaches, late in the frame, those who listened when it was sent. Main thread only.
public sealed class EventManager : BaseManager<EventManager>
{
    /// <summary>
    /// Each entry holds its listeners and arguments. The queue has no lock, hence the rule about
    /// the main thread.
    /// </summary>
    static readonly Queue<Action> _actionQueue = new();
    static readonly EventCenter _eventCenter = new();

    public static void Subscribe(string name, Action handler) => _eventCenter.Subscribe(name, handler);

    public static void Subscribe<T>(string name, Action<T> handler) => _eventCenter.Subscribe(name, handler);

    public static void Subscribe<T1, T2>(string name, Action<T1, T2> handler) => _eventCenter.Subscribe(name, handler);

    public static void Subscribe<T1, T2, T3>(string name, Action<T1, T2, T3> handler) => _eventCenter.Subscribe(name, handler);

    public static void Subscribe<T1, T2, T3, T4>(string name, Action<T1, T2, T3, T4> handler) => _eventCenter.Subscribe(name, handler);

    public static void Unsubscribe(string name, Action handler) => _eventCenter.Unsubscribe(name, handler);

    public static void Unsubscribe<T>(string name, Action<T> handler) => _eventCenter.Unsubscribe(name, handler);

    public static void Unsubscribe<T1, T2>(string name, Action<T1, T2> handler) => _eventCenter.Unsubscribe(name, handler);

    public static void Unsubscribe<T1, T2, T3>(string name, Action<T1, T2, T3> handler) => _eventCenter.Unsubscribe(name, handler);

    public static void Unsubscribe<T1, T2, T3, T4>(string name, Action<T1, T2, T3, T4> handler) => _eventCenter.Unsubscribe(name, handler);

    public static void SendEvent(string name) => _eventCenter.SendEvent(name);

    public static void SendEvent<T>(string name, T arg) => _eventCenter.SendEvent(name, arg);

    public static void SendEvent<T1, T2>(string name, T1 arg1, T2 arg2) => _eventCenter.SendEvent(name, arg1, arg2);

    public static void SendEvent<T1, T2, T3>(string name, T1 arg1, T2 arg2, T3 arg3) => _eventCenter.SendEvent(name, arg1, arg2, arg3);

    public static void SendEvent<T1, T2, T3, T4>(string name, T1 arg1, T2 arg2, T3 arg3, T4 arg4) =>
        _eventCenter.SendEvent(name, arg1, arg2, arg3, arg4);

    public static void SendEventLater(string name)
    {
        // With no listener at this moment nothing is queued, so one who subscribes later in the
        // frame misses the event. Delegates don't change once made, so one who unsubscribes before
        // the late update is still called.
        if (_eventCenter.TryGetAction(name, out var action) && action != null)
            Queue(action, static listener => listener());
    }

    public static void SendEventLater<T>(string name, T arg)
    {
        // The argument is kept as it is, not copied: if it is an object that changes before the
        // late update, listeners see the changed state.
        if (_eventCenter.TryGetAction(name, arg, out var action) && action != null)
            Queue(action, listener => listener(arg));
    }

    public static void SendEventLater<T1, T2>(string name, T1 arg1, T2 arg2)
    {
        if (_eventCenter.TryGetAction(name, arg1, arg2, out var action) && action != null)
            Queue(action, listener => listener(arg1, arg2));
    }

    public static void SendEventLater<T1, T2, T3>(string name, T1 arg1, T2 arg2, T3 arg3)
    {
        if (_eventCenter.TryGetAction(name, arg1, arg2, arg3, out var action) && action != null)
            Queue(action, listener => listener(arg1, arg2, arg3));
    }

    public static void Clear()
    {
        _eventCenter.Clear();
        _actionQueue.Clear();
    }

    /// What listeners send later meanwhile still runs in this frame.
    protected override void OnLateUpdate()
    {
        // Ends only when the queue is empty, so a listener that sends its own event later needs a
        // condition under which it stops.
        while (_actionQueue.TryDequeue(out var deliver))
            deliver();
    }

    /// <summary>
    /// Listeners are called one by one, because an exception would end the call of a combined
    /// delegate and the rest would hear nothing. Here it is logged and the next one follows.
    /// </summary>
    static void Queue<TAction>(TAction action, Action<TAction> call) where TAction : Delegate => _actionQueue.Enqueue(() =>
    {
        foreach (var listener in Delegate.EnumerateInvocationList(action))
            try { call(listener); }
            catch (Exception exception) { MLog.Exception(exception, "SendEventLater"); }
    });
}
