namespace Veyra.Protocol;

public enum PbObjState : byte
{
    Idle = 0,

    /// <summary>The transport's thread is reading a message into the entry.</summary>
    Serializing = 1,

    /// <summary>The message is queued or being handled.</summary>
    InUse = 2,
}
