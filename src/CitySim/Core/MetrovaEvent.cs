namespace CitySim.Core;

/// The one door between the game and the simulation of the city. Main thread only.
public static class MetrovaEvent
{
    static readonly EventCenter eventCenter = new(nameof(MetrovaEvent));

    /// The city is taken down.
    public static void Clear() => eventCenter.Clear();

    public static void Subscribe<TAction>(EventKey<TAction> key, TAction listener) where TAction : Delegate =>
        eventCenter.Subscribe(key, listener);

    public static void Unsubscribe<TAction>(EventKey<TAction> key, TAction listener) where TAction : Delegate =>
        eventCenter.Unsubscribe(key, listener);

    public static void SendEvent(Event key) => eventCenter.SendEvent(key.Name);

    public static void SendEvent<T>(Event<T> key, T arg) => eventCenter.SendEvent(key.Name, arg);

    public static void SendEvent<T1, T2>(Event<T1, T2> key, T1 arg1, T2 arg2) => eventCenter.SendEvent(key.Name, arg1, arg2);
}
