/*
 * Keeps one table from event name to an EventInfo entry, whose type argument records the listener
 * signature. Subscribing creates or extends an entry through Add; unsubscribing shrinks it through
 * Remove but leaves the entry, so the signature stays fixed until Clear. Sending asks Listeners
 * for the delegates and calls them one by one, each in its own try block. The overloads with an
 * EventKey and those with a plain name share the table, so they reach the same events.
 */
using Core.Logging;

namespace Core;

/// <summary>
/// Sends named events with up to four typed arguments to their listeners. The first subscription to a name fixes the argument types; later
/// subscriptions or events with other types are refused and logged. An exception in a listener is logged and doesn't affect the others.
/// Main thread only.
/// </summary>
public sealed class EventCenter(string logModule = nameof(LogModule.Event))
{
    readonly Dictionary<string, IEventInfo> eventDic = [];

    /// <summary>
    /// Stays true after the last listener is removed, because Remove keeps the entry. A
    /// subscription with a null listener also creates one.
    /// </summary>
    public bool HasEvent(string name) => eventDic.ContainsKey(name);

    /// <summary>
    /// Forgets the signatures too, so the next subscription to a name may use other types. An event
    /// that is being sent still reaches its remaining listeners, as the loop holds their delegate
    /// itself.
    /// </summary>
    public void Clear() => eventDic.Clear();

    public void Subscribe<TAction>(EventKey<TAction> key, TAction? listener) where TAction : Delegate => Add(key.Name, listener);

    /// <summary>Removes the last subscription of this method on this object.</summary>
    public void Unsubscribe<TAction>(EventKey<TAction> key, TAction? listener) where TAction : Delegate => Remove(key.Name, listener);

    /// <summary>Returns the combined listeners of an event, or null.</summary>
    public TAction? GetAction<TAction>(EventKey<TAction> key) where TAction : Delegate =>
        TryGet<TAction>(key.Name, out var action) ? action : null;

    public void Subscribe(string name, Action? listener) => Add<Action>(name, listener);

    public void Subscribe<T>(string name, Action<T>? listener) => Add<Action<T>>(name, listener);

    public void Subscribe<T1, T2>(string name, Action<T1, T2>? listener) => Add<Action<T1, T2>>(name, listener);

    public void Subscribe<T1, T2, T3>(string name, Action<T1, T2, T3>? listener) =>
        Add<Action<T1, T2, T3>>(name, listener);

    public void Subscribe<T1, T2, T3, T4>(string name, Action<T1, T2, T3, T4>? listener) =>
        Add<Action<T1, T2, T3, T4>>(name, listener);

    /// <summary>Removes the last subscription of this method on this object.</summary>
    public void Unsubscribe(string name, Action? listener) => Remove<Action>(name, listener);

    public void Unsubscribe<T>(string name, Action<T>? listener) => Remove<Action<T>>(name, listener);

    public void Unsubscribe<T1, T2>(string name, Action<T1, T2>? listener) => Remove<Action<T1, T2>>(name, listener);

    public void Unsubscribe<T1, T2, T3>(string name, Action<T1, T2, T3>? listener) =>
        Remove<Action<T1, T2, T3>>(name, listener);

    public void Unsubscribe<T1, T2, T3, T4>(string name, Action<T1, T2, T3, T4>? listener) =>
        Remove<Action<T1, T2, T3, T4>>(name, listener);

    public void SendEvent(string name)
    {
        foreach (var listener in Listeners<Action>(name))
            try { listener(); }
            catch (Exception exception) { LogFault(exception); }
    }

    /// <summary>
    /// T is the compile-time type of the argument and must match the subscription exactly: an int
    /// sent to listeners that take a long is refused, not converted, unless the caller states T.
    /// </summary>
    public void SendEvent<T>(string name, T arg)
    {
        foreach (var listener in Listeners<Action<T>>(name))
            try { listener(arg); }
            catch (Exception exception) { LogFault(exception); }
    }

    public void SendEvent<T1, T2>(string name, T1 arg1, T2 arg2)
    {
        foreach (var listener in Listeners<Action<T1, T2>>(name))
            try { listener(arg1, arg2); }
            catch (Exception exception) { LogFault(exception); }
    }

    public void SendEvent<T1, T2, T3>(string name, T1 arg1, T2 arg2, T3 arg3)
    {
        foreach (var listener in Listeners<Action<T1, T2, T3>>(name))
            try { listener(arg1, arg2, arg3); }
            catch (Exception exception) { LogFault(exception); }
    }

    public void SendEvent<T1, T2, T3, T4>(string name, T1 arg1, T2 arg2, T3 arg3, T4 arg4)
    {
        foreach (var listener in Listeners<Action<T1, T2, T3, T4>>(name))
            try { listener(arg1, arg2, arg3, arg4); }
            catch (Exception exception) { LogFault(exception); }
    }

    /// <summary>Returns whether there is an event with this name and these types, and its combined listeners.</summary>
    public bool TryGetAction(string name, out Action? action) => TryGet<Action>(name, out action);

    /// <summary>
    /// The argument serves just to infer the type; its value is ignored.
    /// </summary>
    public bool TryGetAction<T>(string name, T arg, out Action<T>? action) => TryGet<Action<T>>(name, out action);

    public bool TryGetAction<T1, T2>(string name, T1 arg1, T2 arg2, out Action<T1, T2>? action) =>
        TryGet<Action<T1, T2>>(name, out action);

    public bool TryGetAction<T1, T2, T3>(string name, T1 arg1, T2 arg2, T3 arg3, out Action<T1, T2, T3>? action) =>
        TryGet<Action<T1, T2, T3>>(name, out action);

    public bool TryGetAction<T1, T2, T3, T4>(string name, T1 arg1, T2 arg2, T3 arg3, T4 arg4, out Action<T1, T2, T3, T4>? action) =>
        TryGet<Action<T1, T2, T3, T4>>(name, out action);

    /// <summary>
    /// The first call for a name sets the signature, even with a null listener. Delegate.Combine
    /// appends, so a listener subscribed twice runs twice, and a null listener leaves the list as
    /// it is.
    /// </summary>
    void Add<TAction>(string name, TAction? listener) where TAction : Delegate
    {
        if (!eventDic.TryGetValue(name, out var found))
            eventDic[name] = new EventInfo<TAction> { actions = listener };
        else if (found is EventInfo<TAction> info)
            info.actions = (TAction?)Delegate.Combine(info.actions, listener);
        else
            LogRefusal<TAction>(name, found);
    }

    /// <summary>
    /// Ignores an unknown name or another signature without a log line. With listeners A, B, A,
    /// removing A leaves A, B. When none are left, Delegate.Remove returns null, but the entry
    /// stays.
    /// </summary>
    void Remove<TAction>(string name, TAction? listener) where TAction : Delegate
    {
        if (eventDic.TryGetValue(name, out var found) && found is EventInfo<TAction> info)
            info.actions = (TAction?)Delegate.Remove(info.actions, listener);
    }

    /// <summary>
    /// Returns false for a missing name as well as for another signature, and logs neither. The
    /// result can be true with a null action, if all listeners were removed.
    /// </summary>
    bool TryGet<TAction>(string name, out TAction? action) where TAction : Delegate
    {
        var info = eventDic.GetValueOrDefault(name) as EventInfo<TAction>;
        action = info?.actions;
        return info != null;
    }

    /// <summary>
    /// Walks the delegate's own list without copying it to an array. The default enumerator yields
    /// nothing, as does one over a null delegate, so senders can loop without a check.
    /// </summary>
    Delegate.InvocationListEnumerator<TAction> Listeners<TAction>(string name) where TAction : Delegate
    {
        if (!eventDic.TryGetValue(name, out var found))
            return default;
        if (found is EventInfo<TAction> info)
            return Delegate.EnumerateInvocationList(info.actions);
        // For int and string, the text names the types as "<Int32, String>"; a plain Action has no
        // type arguments and gets the short form.
        var types = typeof(TAction).GenericTypeArguments;
        MLog.Error?.Log(MLog.Module(logModule) + "EventCenter SendEvent: SendEvent failed: " + name
            + (types.Length == 0 ? ", Type mismatch" : $", Type \"<{string.Join(", ", types.Select(type => type.Name))}>\" mismatch"));
        return default;
    }

    void LogRefusal<TAction>(string name, IEventInfo found)
    {
        if (MLog.Error is not { } log)
            return;
        var types = typeof(TAction).GenericTypeArguments;
        // Mirrors the C# overloads: nothing for no argument, T for one, T1 and T2 for two.
        var parameters = types.Length switch { 0 => "", 1 => "<T>", _ => $"<{string.Join(", ", types.Select((_, i) => $"T{i + 1}"))}>" };
        log.Log(MLog.Module(logModule)
            + $"EventCenter Subscribe{parameters}(string,System.Action{parameters}): AddListener Failed, EventId: {name}"
            + $", expect type<{string.Join(", ", types.Select(type => type.FullName))}>, find type<{found.GetType().FullName}>");
    }

    /// <summary>
    /// While error logging is disabled, the caught exception leaves no trace, and its text isn't
    /// built.
    /// </summary>
    void LogFault(Exception exception) => MLog.Error?.Log(MLog.Module(logModule) + " EventCenter SendEvent: " + exception.ToString());
}
