using Veyra.Protocol;

namespace Veyra.Base.Network;

/// <summary>A request that is sent once. The caller may keep the reply.</summary>
sealed class SingleRequest<TRes>(byte module, ushort cmd, Action<Result<TRes>>? callback) : PendingRequest(module, cmd)
    where TRes : class, PbObj, new()
{
    public override PoolEntry? Read(PbObjPool pool, ulong callbackId, ReadOnlySpan<byte> body) =>
        pool.DeserializeAndCache<TRes>(0, 0, callbackId, body);

    public override void Complete(Message message) =>
        callback?.Invoke(message.IsError ? new Result<TRes>(message.Take<ErrorData>()) : new Result<TRes>(message.Take<TRes>()));
}
