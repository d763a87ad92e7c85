using System.Text;

namespace Veyra.Protocol;

/// <summary>Calculates the encoded size of fields, including their keys. Fields with default values take no space.</summary>
static class PbSize
{
    /// <summary>Size of a key in bytes. Keys of message lists take one byte more.</summary>
    const int Key = 3;

    public static int Of<T>(T value) where T : unmanaged =>
        PbValue<T>.IsDefault(value) ? 0 : Key + PbValue<T>.Size(value);

    public static int Of(string? value) => string.IsNullOrEmpty(value) ? 0 : Counted(Encoding.UTF8.GetByteCount(value));

    public static int Of(byte[]? value) => value is not { Length: > 0 } ? 0 : Counted(value.Length);

    public static int Of(PbObj? message) => message == null ? 0 : Counted(message.Size());

    public static int Of(List<string> values)
    {
        var size = 0;
        foreach (var value in values)
            size += Counted(Encoding.UTF8.GetByteCount(value ?? ""));
        return size;
    }

    public static int Of<T>(PBList<T> values) where T : unmanaged
    {
        var size = 0;
        foreach (var value in values.Valid)
            size += PbValue<T>.Size(value);
        return values.Count == 0 ? 0 : Counted(size);
    }

    public static int OfMessages<T>(PBList<T> values) where T : class, PbObj, new()
    {
        var size = 0;
        foreach (var value in values.Valid)
            size += 1 + Counted(value?.Size() ?? 0);
        return size;
    }

    static int Counted(int length) => Key + PbFunc.encodeVarintSize((ulong)length) + length;
}
