namespace Veyra.Protocol;

/// How a request ended. Ask IsOk before reading Data.
public sealed class Result<T>
{
    T? data;
    bool isErr;
    ErrorData? errorMsg;

    public Result(T data) => this.data = data;

    public Result(ErrorData error) => SetError(error);

    /// Throws a ReqException when the request failed.
    public T Data
    {
        get => isErr ? throw new ReqException(errorMsg!) : data!;
        set => data = value;
    }

    public ErrorData Error
    {
        get => isErr ? errorMsg! : new ErrorData();
        set => errorMsg = value;
    }

    public bool IsOk() => !isErr;

    /// The client itself made the error: the server refused without a reason, or answered something else.
    public bool IsNetError() => errorMsg?.replyCode == ReplyCode.OtherError;

    public void SetError(ErrorData errorData)
    {
        isErr = true;
        errorMsg = errorData;
        data = default;
    }

    public void SetOk(T data)
    {
        isErr = false;
        errorMsg = null;
        this.data = data;
    }
}
