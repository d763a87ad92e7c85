using Veyra.MLogRuntime;

namespace Veyra.Framework.Core;

/// Keeps a manager's faults to itself. One that comes again in every frame is logged once.
struct TickGuard
{
    HashSet<string>? known;

    /// The trace tells faults apart: their messages may hold a number that changes in every frame.
    public void Caught(Exception exception, string place)
    {
        known ??= [];
        if (known.Add($"{place} {exception.GetType()} {exception.StackTrace}"))
            MLog.Exception(exception, place);
    }
}
