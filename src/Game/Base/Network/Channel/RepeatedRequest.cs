using Veyra.Protocol;

namespace Veyra.Base.Network;

/// <summary>
/// A request that is sent repeatedly without allocating memory. The reply must not be used after the callback returns. Sending the request
/// again discards a missing reply.
/// </summary>
sealed class RepeatedRequest<TRes>(byte module, ushort cmd, PbObj question, Action<Result<TRes>> callback) : PendingRequest(module, cmd)
    where TRes : class, PbObj, new()
{
    readonly Result<TRes> result = new(new ErrorData());

    public PbObj Question { get; } = question;

    public override PoolEntry? Read(PbObjPool pool, ulong callbackId, ReadOnlySpan<byte> body) =>
        pool.DeserializeAndCache<TRes>(0, 0, callbackId, body);

    public override void Complete(Message message)
    {
        if (message.IsError)
            result.SetError((ErrorData)message.Data);
        else
            result.SetOk((TRes)message.Data);
        callback(result);
    }
}
