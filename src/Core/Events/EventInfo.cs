namespace Veyra.Framework.Lib;

public sealed class EventInfo : EventRecord<Action>;

public sealed class EventInfo<T> : EventRecord<Action<T>>;

public sealed class EventInfo<T1, T2> : EventRecord<Action<T1, T2>>;

public sealed class EventInfo<T1, T2, T3> : EventRecord<Action<T1, T2, T3>>;

public sealed class EventInfo<T1, T2, T3, T4> : EventRecord<Action<T1, T2, T3, T4>>;
