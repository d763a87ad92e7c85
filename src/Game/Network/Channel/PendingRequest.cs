namespace Veyra.NetModule;

/// A request that waits for its reply.
abstract class PendingRequest
{
    public byte Module { get; private set; }

    public ushort Cmd { get; private set; }

    /// By real time.
    public double Deadline { get; private set; }

    /// Its reply is queued. Another one is not taken.
    public bool IsAnswered { get; set; }

    /// On the connection's thread.
    public abstract void Read(PbObjPool pool, ulong callbackId, nint body, int length);

    /// With the reply or an error, on the main thread. Then the request may be used for another one.
    public abstract void Complete(Message message);

    protected void Begin(byte module, ushort cmd, double deadline) => (Module, Cmd, Deadline, IsAnswered) = (module, cmd, deadline, false);
}

/// From a pool, since some are sent in every frame.
sealed class PendingRequest<TRes> : PendingRequest where TRes : class, PbObj, new()
{
    static readonly Stack<PendingRequest<TRes>> free = [];

    Action<Result<TRes>>? callback;

    public static PendingRequest<TRes> Take(byte module, ushort cmd, double deadline, Action<Result<TRes>>? callback)
    {
        var request = free.TryPop(out var known) ? known : new PendingRequest<TRes>();
        request.Begin(module, cmd, deadline);
        request.callback = callback;
        return request;
    }

    public override void Read(PbObjPool pool, ulong callbackId, nint body, int length) => pool.DeserializeAndCache<TRes>(0, 0, callbackId, body, length);

    public override void Complete(Message message)
    {
        var told = callback;
        callback = null;
        free.Push(this);
        told?.Invoke(message.IsError ? new Result<TRes>(message.Take<ErrorData>()) : new Result<TRes>(message.Take<TRes>()));
    }
}
