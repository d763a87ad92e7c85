/*
 * Carries the outcome of an operation as an ErrorCode with optional data. GetData throws on an
 * error, while Unwrap then returns whatever data was given, which is the default value after
 * FromError.
 */
namespace Core.Results;

/// <summary>Either data or an error.</summary>
public readonly struct Result<T>(ErrorCode code, T? data)
{
    public readonly ErrorCode code = code;
    public readonly T? data = data;

    public Result(ErrorCode code) : this(code, default) { }

    /// <summary>
    /// Compares type and code but not the description, so a default Result, with both 0, counts as
    /// Ok too.
    /// </summary>
    public bool IsOk => code == ErrorCode.Ok;

    public ErrorCode Error => code;

    public static Result<T> Ok(T data) => new(ErrorCode.Ok, data);

    public static Result<T> FromError(ErrorCode code) => new(code);

    /// <summary>Returns the data without checking for an error.</summary>
    public T? Unwrap() => data;

    public T GetData() => IsOk ? data! : throw new InvalidOperationException($"Cannot get data from error result. Error: {code}");
}
