namespace CitySim.Core;

/// <summary>Carries all events between the game and the city simulation. Main thread only.</summary>
public static class MetrovaEvent
{
    static readonly EventCenter eventCenter = new(nameof(MetrovaEvent));

    /// <summary>Removes all listeners. Called when the city is unloaded.</summary>
    public static void Clear() => eventCenter.Clear();

    public static void Subscribe<TAction>(EventKey<TAction> key, TAction listener) where TAction : Delegate =>
        eventCenter.Subscribe(key, listener);

    public static void Unsubscribe<TAction>(EventKey<TAction> key, TAction listener) where TAction : Delegate =>
        eventCenter.Unsubscribe(key, listener);

    public static void SendEvent(Event key) => eventCenter.SendEvent(key.Name);

    public static void SendEvent<T>(Event<T> key, T arg) => eventCenter.SendEvent(key.Name, arg);

    public static void SendEvent<T1, T2>(Event<T1, T2> key, T1 arg1, T2 arg2) => eventCenter.SendEvent(key.Name, arg1, arg2);
}
