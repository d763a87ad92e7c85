/*
 * Gives an entity its own EventCenter, to which all calls are forwarded. Subscribing takes a typed
 * key, so the compiler checks that the handler's signature fits the event. Sending hands over only
 * the key's name and the arguments.
 */
namespace Veyra.Stage.Entities;

/// <summary>Events of a single entity, separate from the game-wide ones. All subscriptions end with the entity.</summary>
public sealed class EventComp : Comp
{
    readonly EventCenter eventCenter = new();

    public void Subscribe<TAction>(EventKey<TAction> key, TAction handler) where TAction : Delegate => eventCenter.Subscribe(key, handler);

    public void Unsubscribe<TAction>(EventKey<TAction> key, TAction handler) where TAction : Delegate =>
        eventCenter.Unsubscribe(key, handler);

    public void SendEvent(Event key) => eventCenter.SendEvent(key.Name);

    public void SendEvent<T>(Event<T> key, T info) => eventCenter.SendEvent(key.Name, info);

    public void SendEvent<T1, T2>(Event<T1, T2> key, T1 info1, T2 info2) => eventCenter.SendEvent(key.Name, info1, info2);

    public void SendEvent<T1, T2, T3>(Event<T1, T2, T3> key, T1 info1, T2 info2, T3 info3) =>
        eventCenter.SendEvent(key.Name, info1, info2, info3);

    /// <summary>
    /// Drops the handlers along with the component, so they needn't be unsubscribed one by one when
    /// the entity ends.
    /// </summary>
    protected override void OnClear() => eventCenter.Clear();
}
