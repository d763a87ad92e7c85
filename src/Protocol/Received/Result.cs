namespace Veyra.NetModule;

/// How a request ended. Ask IsOk before reading Data.
public sealed class Result<T>
{
    T? _data;
    bool _isErr;
    ErrorData? _errorMsg;

    public Result(T data) => _data = data;

    public Result(ErrorData error) => SetError(error);

    /// Throws a ReqException when the request failed.
    public T Data
    {
        get => _isErr ? throw new ReqException(_errorMsg!) : _data!;
        set => _data = value;
    }

    public ErrorData Error
    {
        get => _isErr ? _errorMsg! : new ErrorData();
        set => _errorMsg = value;
    }

    public bool IsOk() => !_isErr;

    /// The client itself made the error: the server refused without a reason, or answered something else.
    public bool IsNetError() => _errorMsg?.replyCode == ReplyCode.OtherError;

    public void SetError(ErrorData errorData)
    {
        _isErr = true;
        _errorMsg = errorData;
        _data = default;
    }

    public void SetOk(T data)
    {
        _isErr = false;
        _errorMsg = null;
        _data = data;
    }
}
