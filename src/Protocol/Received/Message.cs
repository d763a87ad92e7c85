namespace Veyra.Protocol;

/// A received message. It belongs to the pool: whoever gets one copies what he keeps, or takes its data.
public sealed class Message(PbObj data)
{
    public MsgType Type = MsgType.Push;

    public byte Module;

    public ushort Cmd;

    /// The request that this answers; 0 for a push.
    public ulong CallbackId;

    /// Then the data is an ErrorData.
    public bool IsError;

    public PbObj Data = data;

    /// Takes the data out for good and leaves new ones for the next message.
    public T Take<T>() where T : class, PbObj, new()
    {
        var taken = (T)Data;
        Data = new T();
        return taken;
    }
}
