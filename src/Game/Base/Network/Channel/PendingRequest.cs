using Veyra.Protocol;

namespace Veyra.Base.Network;

/// <summary>A request that waits for its reply.</summary>
abstract class PendingRequest(byte module, ushort cmd)
{
    public readonly byte Module = module;

    public readonly ushort Cmd = cmd;

    public ulong CallbackId;

    /// <summary>Time at which the request fails, in seconds of unscaled time.</summary>
    public double Deadline;

    /// <summary>
    /// Seconds of the loop's clock when the request was sent and when its reply arrived. They don't depend on the length of frames.
    /// </summary>
    public double SentAt, AnsweredAt;

    /// <summary>Whether the reply has arrived and is queued. Further replies are ignored.</summary>
    public bool IsAnswered;

    /// <summary>Reads the reply. Called on the connection's thread.</summary>
    public abstract PoolEntry? Read(PbObjPool pool, ulong callbackId, ReadOnlySpan<byte> body);

    /// <summary>Passes the reply or the error to the caller of the request.</summary>
    public abstract void Complete(Message message);
}
