namespace Veyra.Protocol;

/// <summary>Source of a request's failure.</summary>
public enum ReplyCode
{
    Success = 0,

    /// <summary>The reply couldn't be read.</summary>
    LogicError = 1,

    /// <summary>The server refused the request or sent something unexpected.</summary>
    OtherError = 2,
}
