namespace Veyra.NetModule;

/// A request that waits for its reply. `Complete` gets it, or an error.
sealed class PendingRequest(byte module, ushort cmd, double deadline, PendingRequest.Reader read, Action<Message> complete)
{
    public delegate PoolEntry? Reader(ulong callbackId, nint body, int length);

    public readonly byte Module = module;

    public readonly ushort Cmd = cmd;

    /// By real time.
    public readonly double Deadline = deadline;

    public readonly Reader Read = read;

    public readonly Action<Message> Complete = complete;

    /// Its reply is queued. Another one is not taken.
    public bool IsAnswered;
}
