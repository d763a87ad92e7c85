namespace Veyra.NetModule;

/// What requests and push handlers need of the connection to the server.
public interface INetChannel
{
    Task<Result<TRes>> Call<TReq, TRes>(byte module, ushort cmd, TReq cookie)
        where TReq : class, PbObj where TRes : class, PbObj, new();

    void Call<TReq, TRes>(byte module, ushort cmd, TReq cookie, Action<Result<TRes>>? callback)
        where TReq : class, PbObj where TRes : class, PbObj, new();

    void Push(byte module, ushort cmd, PbObj cookie);

    bool DeserializeAndCache<T>(byte module, ushort cmd, nint data, int length) where T : class, PbObj, new();
}
