namespace Veyra.NetModule;

/// A request that waits for its reply.
abstract class PendingRequest(byte module, ushort cmd)
{
    public readonly byte Module = module;

    public readonly ushort Cmd = cmd;

    public ulong CallbackId;

    /// By real time.
    public double Deadline;

    /// Its reply is queued. Another one is not taken.
    public bool IsAnswered;

    /// On the transport's thread.
    public abstract PoolEntry? Read(PbObjPool pool, ulong callbackId, nint body, int length);

    /// Gets the reply, or an error.
    public abstract void Complete(Message message);
}
