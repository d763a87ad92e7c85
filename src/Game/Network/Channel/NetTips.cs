using Engine;

namespace Veyra.NetModule;

/// Tells the player what went wrong.
[StandIn("the tips of the interface")]
static class NetTips
{
    public static void Show(ErrorData error, byte module, ushort cmd) =>
        Log.Warning($"Request {module}/{cmd} failed: {error.code} {error.msg}");
}
