namespace Core;

/// <summary>An event with up to four arguments, identified by its name.</summary>
public sealed class Event(string name) : EventKey<Action>(name);

public sealed class Event<T>(string name) : EventKey<Action<T>>(name);

public sealed class Event<T1, T2>(string name) : EventKey<Action<T1, T2>>(name);

public sealed class Event<T1, T2, T3>(string name) : EventKey<Action<T1, T2, T3>>(name);

public sealed class Event<T1, T2, T3, T4>(string name) : EventKey<Action<T1, T2, T3, T4>>(name);
