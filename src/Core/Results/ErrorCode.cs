namespace Core.Results;

/// <summary>An error with a type and a code within that type. The description is ignored in comparisons.</summary>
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

    /// <summary>Sets the text for errors with this type, code and description.</summary>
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
