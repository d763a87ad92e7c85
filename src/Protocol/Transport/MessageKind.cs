namespace Veyra.Protocol;

public enum MessageKind : byte
{
    /// <summary>A message without a reply, sent by either side.</summary>
    Push = 0,

    Request = 1,

    Reply = 2,

    /// <summary>A reply whose body is an ErrorData.</summary>
    Error = 3,
}
