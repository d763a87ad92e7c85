using Core.Logging;

namespace Core;

/// <summary>Wraps callbacks so that exceptions are logged instead of reaching the caller.</summary>
public static class ActionWrap
{
    public static Action WithTryCatch(Action? callback) => () =>
    {
        try { callback?.Invoke(); }
        catch (Exception exception) { MLog.Exception(exception); }
    };

    public static Action<T> WithTryCatch<T>(Action<T>? callback) => arg => WithTryCatch(() => callback?.Invoke(arg))();

    public static Action<T1, T2> WithTryCatch<T1, T2>(Action<T1, T2>? callback) =>
        (arg1, arg2) => WithTryCatch(() => callback?.Invoke(arg1, arg2))();
}
