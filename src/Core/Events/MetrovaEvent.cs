/*
 * Forwards its calls to one private EventCenter, so that senders and listeners need no reference
 * to each other. Listeners register under a name, senders pass that name with arguments of the
 * same types, and the EventCenter matches the two. Its table is separate from that of other
 * EventCenter instances, so equal names there don't meet. Being static, it holds its listeners
 * until they unsubscribe or Clear is called.
 */
using Veyra.Framework.Lib;

namespace Vornix.Metrova.Event;

/// The one door between the game and the simulation of the city. Names stand in DotsEventId. Main thread only.
public static class MetrovaEvent
{
    /// <summary>
    /// The class name becomes the module in log lines, which tells these faults from those of other
    /// event centers.
    /// </summary>
    static readonly EventCenter _eventCenter = new(nameof(MetrovaEvent));

    public static bool HasEvent(string name) => _eventCenter.HasEvent(name);

    /// The city is taken down.
    public static void Clear() => _eventCenter.Clear();

    public static void Subscribe(string name, Action listener) => _eventCenter.Subscribe(name, listener);

    public static void Subscribe<T>(string name, Action<T> listener) => _eventCenter.Subscribe(name, listener);

    public static void Subscribe<T1, T2>(string name, Action<T1, T2> listener) => _eventCenter.Subscribe(name, listener);

    public static void Subscribe<T1, T2, T3>(string name, Action<T1, T2, T3> listener) => _eventCenter.Subscribe(name, listener);

    public static void Subscribe<T1, T2, T3, T4>(string name, Action<T1, T2, T3, T4> listener) => _eventCenter.Subscribe(name, listener);

    /// <summary>
    /// Needs a delegate equal to the subscribed one. A lambda written again at this call is a
    /// different method, so the subscriber must keep its delegate.
    /// </summary>
    public static void Unsubscribe(string name, Action listener) => _eventCenter.Unsubscribe(name, listener);

    public static void Unsubscribe<T>(string name, Action<T> listener) => _eventCenter.Unsubscribe(name, listener);

    public static void Unsubscribe<T1, T2>(string name, Action<T1, T2> listener) => _eventCenter.Unsubscribe(name, listener);

    public static void Unsubscribe<T1, T2, T3>(string name, Action<T1, T2, T3> listener) => _eventCenter.Unsubscribe(name, listener);

    public static void Unsubscribe<T1, T2, T3, T4>(string name, Action<T1, T2, T3, T4> listener) => _eventCenter.Unsubscribe(name, listener);

    public static void SendEvent(string name) => _eventCenter.SendEvent(name);

    public static void SendEvent<T>(string name, T arg) => _eventCenter.SendEvent(name, arg);

    public static void SendEvent<T1, T2>(string name, T1 arg1, T2 arg2) => _eventCenter.SendEvent(name, arg1, arg2);

    public static void SendEvent<T1, T2, T3>(string name, T1 arg1, T2 arg2, T3 arg3) => _eventCenter.SendEvent(name, arg1, arg2, arg3);

    public static void SendEvent<T1, T2, T3, T4>(string name, T1 arg1, T2 arg2, T3 arg3, T4 arg4) =>
        _eventCenter.SendEvent(name, arg1, arg2, arg3, arg4);
}
