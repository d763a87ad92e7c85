namespace Veyra.Base.Framework;

/// <summary>Catches exceptions of a single object, so that the other objects in the same loop are still called.</summary>
static class Faults
{
    static readonly HashSet<string> known = [];

    /// <summary>
    /// Calls the action and logs its exception. An exception that repeats is logged once; it is recognised by its stack trace, because
    /// messages may contain changing numbers.
    /// </summary>
    internal static void Guard<T>(T who, Action<T> call) where T : notnull
    {
        try
        {
            call(who);
        }
        catch (Exception exception)
        {
            if (known.Add($"{who.GetType()} {exception.GetType()} {exception.StackTrace}"))
                MLog.Exception(exception, who.GetType().Name);
        }
    }
}
