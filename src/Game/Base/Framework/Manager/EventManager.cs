/*
 * Delivers events to subscribed listeners either at once or at the end of the frame. Subscriptions
 * live in one static event centre, and SendEvent goes straight to it. SendEventLater wraps the
 * arguments in a closure, which Queue stores together with the listeners of that moment;
 * OnLateUpdate then runs the stored closures in the order they were queued.
 */
namespace Veyra.Base.Framework;

/// <summary>
/// Sends game-wide events. An event that is sent "later" is delivered at the end of the frame, to the listeners at the time of sending.
/// Main thread only.
/// </summary>
public sealed class EventManager : BaseManager<EventManager>
{
    static readonly Queue<Action> actionQueue = new();
    static readonly EventCenter eventCenter = new();

    public static void Subscribe<TAction>(EventKey<TAction> key, TAction handler) where TAction : Delegate =>
        eventCenter.Subscribe(key, handler);

    public static void Unsubscribe<TAction>(EventKey<TAction> key, TAction handler) where TAction : Delegate =>
        eventCenter.Unsubscribe(key, handler);

    public static void SendEvent(Event key) => eventCenter.SendEvent(key.Name);

    public static void SendEvent<T>(Event<T> key, T arg) => eventCenter.SendEvent(key.Name, arg);

    public static void SendEvent<T1, T2>(Event<T1, T2> key, T1 arg1, T2 arg2) => eventCenter.SendEvent(key.Name, arg1, arg2);

    public static void SendEvent<T1, T2, T3>(Event<T1, T2, T3> key, T1 arg1, T2 arg2, T3 arg3) =>
        eventCenter.SendEvent(key.Name, arg1, arg2, arg3);

    public static void SendEvent<T1, T2, T3, T4>(Event<T1, T2, T3, T4> key, T1 arg1, T2 arg2, T3 arg3, T4 arg4) =>
        eventCenter.SendEvent(key.Name, arg1, arg2, arg3, arg4);

    public static void SendEventLater(Event key) => Queue(key, static listener => listener());

    public static void SendEventLater<T>(Event<T> key, T arg) => Queue(key, listener => listener(arg));

    public static void SendEventLater<T1, T2>(Event<T1, T2> key, T1 arg1, T2 arg2) => Queue(key, listener => listener(arg1, arg2));

    public static void SendEventLater<T1, T2, T3>(Event<T1, T2, T3> key, T1 arg1, T2 arg2, T3 arg3) =>
        Queue(key, listener => listener(arg1, arg2, arg3));

    public static void Clear()
    {
        // Both must be emptied: a queued closure holds its own listeners, so it would still call
        // them after the event centre was cleared.
        eventCenter.Clear();
        actionQueue.Clear();
    }

    /// <summary>Delivers the queued events, including those that listeners queue during the delivery.</summary>
    protected override void OnLateUpdate()
    {
        // The queue is checked again after each delivery, so an event queued by a listener goes
        // out in the same frame. The loop ends only once no listener queues another.
        while (actionQueue.TryDequeue(out var deliver))
            deliver();
    }

    /// <summary>Queues an event for its current listeners.</summary>
    static void Queue<TAction>(EventKey<TAction> key, Action<TAction> call) where TAction : Delegate
    {
        // Without listeners nothing is queued, so one that subscribes later in the frame misses
        // the event. Delegates are immutable: a listener that unsubscribes before the delivery is
        // still called.
        if (eventCenter.GetAction(key) is { } action)
            actionQueue.Enqueue(() =>
            {
                // Listeners are called one by one so that an exception in one is logged and the
                // rest, as well as the later events, are still delivered.
                foreach (var listener in Delegate.EnumerateInvocationList(action))
                    try { call(listener); }
                    catch (Exception exception) { MLog.Exception(exception, "SendEventLater"); }
            });
    }
}
