namespace Veyra.Protocol;

public enum MessageKind : byte
{
    /// One way, from either side.
    Push = 0,

    Request = 1,

    Reply = 2,

    /// A reply whose body is an ErrorData.
    Error = 3,
}
