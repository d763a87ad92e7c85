/*
 * Gives its owner an EventCenter of its own, so that a name sent here reaches only handlers
 * subscribed here. Other comps find it with GetComp on the owner, subscribe when they are added or
 * enabled and unsubscribe when they are cleared or disabled.
 */
using Veyra.Framework.Lib;
using Veyra.Gameplay.Lib;

namespace Veyra.Gameplay.Modules.BigWorld;

/// Events of one entity, apart from those of the game. All subscriptions end with it.
public sealed class EventComp : Comp
{
    readonly EventCenter _eventCenter = new();

    public void Subscribe(string name, Action handler) => _eventCenter.Subscribe(name, handler);

    public void Subscribe<T>(string name, Action<T> handler) => _eventCenter.Subscribe(name, handler);

    public void Subscribe<T1, T2>(string name, Action<T1, T2> handler) => _eventCenter.Subscribe(name, handler);

    public void Subscribe<T1, T2, T3>(string name, Action<T1, T2, T3> handler) => _eventCenter.Subscribe(name, handler);

    /// <summary>
    /// Hand in the same delegate as before: a method name gives an equal one each time, a lambda
    /// written out again does not.
    /// </summary>
    public void Unsubscribe(string name, Action handler) => _eventCenter.Unsubscribe(name, handler);

    public void Unsubscribe<T>(string name, Action<T> handler) => _eventCenter.Unsubscribe(name, handler);

    public void Unsubscribe<T1, T2>(string name, Action<T1, T2> handler) => _eventCenter.Unsubscribe(name, handler);

    public void Unsubscribe<T1, T2, T3>(string name, Action<T1, T2, T3> handler) => _eventCenter.Unsubscribe(name, handler);

    public void SendEvent(string name) => _eventCenter.SendEvent(name);

    /// <summary>
    /// T is inferred from the declared type of the argument, so an object in a variable of a base
    /// type goes out as that base type.
    /// </summary>
    public void SendEvent<T>(string name, T info) => _eventCenter.SendEvent(name, info);

    public void SendEvent<T1, T2>(string name, T1 info1, T2 info2) => _eventCenter.SendEvent(name, info1, info2);

    public void SendEvent<T1, T2, T3>(string name, T1 info1, T2 info2, T3 info3) => _eventCenter.SendEvent(name, info1, info2, info3);

    protected override void OnClear() => _eventCenter.Clear();
}
