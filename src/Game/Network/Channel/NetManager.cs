using Engine;

namespace Veyra.NetModule;

/// The door of the game to its one channel.
[StandIn("the connection manager: losing the connection, reconnecting, dialogs")]
public static class NetManager
{
    public static INetChannel? Channel { get; set; }

    public static Task<Result<TRes>> Call<TReq, TRes>(byte module, ushort cmd, TReq cookie)
        where TReq : class, PbObj where TRes : class, PbObj, new() =>
        (Channel ?? throw new InvalidOperationException($"There is no channel for request {module}/{cmd}: connect first."))
        .Call<TReq, TRes>(module, cmd, cookie);

    public static void Call<TReq, TRes>(byte module, ushort cmd, TReq cookie, Action<Result<TRes>>? callback)
        where TReq : class, PbObj where TRes : class, PbObj, new() =>
        Channel?.Call(module, cmd, cookie, callback);

    public static void Push(byte module, ushort cmd, PbObj cookie) => Channel?.Push(module, cmd, cookie);

    public static bool DeserializeAndCache<T>(byte module, ushort cmd, nint data, int length) where T : class, PbObj, new() =>
        Channel?.DeserializeAndCache<T>(module, cmd, data, length) ?? false;
}
