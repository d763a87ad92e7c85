using Engine;
using Veyra.MLogRuntime;

namespace Veyra.Framework.Monitoring;

/// What happens to the player, for who wants to know how the game is played.
[StandIn("the services that collect events: until then they are lines of the log")]
public static class Trace
{
    /// The time in whole seconds since 1970; that of this machine when none is given.
    public static void PostEvent(string eventName, string? ts = null, IReadOnlyDictionary<string, string>? attributes = null) =>
        MLog.Info?.Log(LogModule.Global + "Trace: " + eventName + " " + (ts ?? $"{DateTimeOffset.UtcNow.ToUnixTimeSeconds()}")
            + string.Concat((attributes ?? new Dictionary<string, string>()).Select(static entry => $", {entry.Key}: {entry.Value}")));
}
