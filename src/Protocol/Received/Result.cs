namespace Veyra.Protocol;

/// <summary>The result of a request. Check <see cref="IsOk"/> before reading <see cref="Data"/>.</summary>
public sealed class Result<T>
{
    T? data;
    bool isErr;
    ErrorData? errorMsg;

    public Result(T data) => this.data = data;

    public Result(ErrorData error) => SetError(error);

    /// <summary>The reply. Throws a <see cref="ReqException"/> if the request has failed.</summary>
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

    /// <summary>
    /// Returns whether the client has created the error itself, because the server gave no reason or sent something unexpected.
    /// </summary>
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
