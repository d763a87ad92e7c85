namespace Veyra.NetModule;

/// Asks the same thing again and again without allocating. The reply is good until the callback returns, and a new
/// question forgets the last one.
sealed class RepeatedRequest<TRes>(byte module, ushort cmd, PbObj question, Action<Result<TRes>> callback) : PendingRequest(module, cmd)
    where TRes : class, PbObj, new()
{
    readonly Result<TRes> _result = new(new ErrorData());

    public PbObj Question { get; } = question;

    public override PoolEntry? Read(PbObjPool pool, ulong callbackId, nint body, int length) => pool.DeserializeAndCache<TRes>(0, 0, callbackId, body, length);

    public override void Complete(Message message)
    {
        if (message.IsError)
            _result.SetError((ErrorData)message.Data);
        else
            _result.SetOk((TRes)message.Data);
        callback(_result);
    }
}
