namespace Veyra.Base.Framework;

/// Keeps the faults of one to himself, so that the others of his kind are called all the same.
static class Faults
{
    static readonly HashSet<string> known = [];

    /// A fault that comes again in every frame is logged once. The trace tells faults apart, since their messages may hold
    /// a number that changes.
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
