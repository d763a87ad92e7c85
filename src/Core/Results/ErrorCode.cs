namespace Core.Results;

/// An error's family and its number in it. The description doesn't count when two are compared.
public readonly struct ErrorCode(short type, ushort code, string desc) : IEquatable<ErrorCode>
{
    public static readonly ErrorCode Ok = new(0, 0, "Success");
    public static readonly ErrorCode Unknown = new(-1, 0, "Unknown");

    static readonly Dictionary<(short, ushort, string), string> errorMsg = [];

    public readonly short type = type;
    public readonly ushort code = code;
    public readonly string desc = desc;

    public static bool operator ==(ErrorCode a, ErrorCode b) => a.Equals(b);

    public static bool operator !=(ErrorCode a, ErrorCode b) => !a.Equals(b);

    /// Gives this very error, description included, a text of its own.
    public static ErrorCode RegErrorMsg(ErrorCode code, string errorMsg)
    {
        ErrorCode.errorMsg[(code.type, code.code, code.desc)] = errorMsg;
        return code;
    }

    public bool Equals(ErrorCode other) => type == other.type && code == other.code;

    public override bool Equals(object? obj) => obj is ErrorCode other && Equals(other);

    public override int GetHashCode() => type << 16 | code;

    public override string ToString() => errorMsg.GetValueOrDefault((type, code, desc)) ?? $"{type}: {code}";
}
