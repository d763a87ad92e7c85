namespace Veyra.Protocol;

public enum PbObjState : byte
{
    Idle = 0,

    /// Taken by the thread that reads a body into it.
    Serializing = 1,

    /// Queued, or being dispatched.
    InUse = 2,
}
