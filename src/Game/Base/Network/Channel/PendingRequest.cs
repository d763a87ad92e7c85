using Veyra.Protocol;

namespace Veyra.Base.Network;

/// A request that waits for its reply.
abstract class PendingRequest(byte module, ushort cmd)
{
    public readonly byte Module = module;

    public readonly ushort Cmd = cmd;

    public ulong CallbackId;

    /// By real time.
    public double Deadline;

    /// <summary>Seconds of the loop's clock: when it was sent, and when its reply arrived, however long the frame lasted then.</summary>
    public double SentAt, AnsweredAt;

    /// Its reply is queued. Another one is not taken.
    public bool IsAnswered;

    /// On the connection's thread.
    public abstract PoolEntry? Read(PbObjPool pool, ulong callbackId, ReadOnlySpan<byte> body);

    /// Gets the reply, or an error.
    public abstract void Complete(Message message);
}
