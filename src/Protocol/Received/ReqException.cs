/*
 * Carries the ErrorData of a failed request as an exception, which Result throws when its Data is
 * read.
 */
namespace Veyra.Protocol;

public sealed class ReqException(ErrorData error) : ApplicationException(error.msg)
{
    public readonly ErrorData err = error;

    public override string ToString() =>
        $"code: {err.code} msg: {err.msg}params: {(err.param == null ? "" : string.Join(", ", err.param))}";
}
