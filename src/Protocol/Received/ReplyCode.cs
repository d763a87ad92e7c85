namespace Veyra.Protocol;

/// Where the failure of a request comes from.
public enum ReplyCode
{
    Success = 0,

    /// The reply could not be read.
    LogicError = 1,

    /// The server refused, or answered something else.
    OtherError = 2,
}
