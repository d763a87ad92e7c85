namespace Veyra.Protocol;

/// <summary>A received message. It belongs to a pool, so listeners must copy what they need or call <see cref="Take"/>.</summary>
public sealed class Message(PbObj data)
{
    public MsgType Type = MsgType.Push;

    public byte Module;

    public ushort Cmd;

    /// <summary>Id of the request that this message answers; 0 for a push.</summary>
    public ulong CallbackId;

    /// <summary>Whether <see cref="Data"/> is an <see cref="ErrorData"/>.</summary>
    public bool IsError;

    public PbObj Data = data;

    /// <summary>Takes the data out of the message, which gets a new object for its next use.</summary>
    public T Take<T>() where T : class, PbObj, new()
    {
        var taken = (T)Data;
        Data = new T();
        return taken;
    }
}
