using Veyra.MLogRuntime;

namespace Veyra.Framework.Core;

/// Keeps a manager's fault to itself. One that comes again in every frame is logged once.
struct TickGuard
{
    string? lastFault;

    public void Caught(Exception exception, string place)
    {
        var fault = $"{place} {exception.GetType()} {exception.Message}";
        if (fault == lastFault)
            return;
        lastFault = fault;
        MLog.Exception(exception, place);
    }
}
