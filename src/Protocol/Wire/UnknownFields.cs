namespace Veyra.Protocol;

/// <summary>Unknown fields of a received message. They are kept and written again after the known ones.</summary>
struct UnknownFields
{
    byte[]? bytes;
    int length;

    public readonly int Length => length;

    public readonly ReadOnlySpan<byte> Bytes => bytes.AsSpan(0, length);

    public void Add(ReadOnlySpan<byte> field)
    {
        if (field.IsEmpty)
            return;
        // The capacity doubles, so that many small fields stay cheap.
        if (length + field.Length > (bytes?.Length ?? 0))
            Array.Resize(ref bytes, PbFunc.FindNextPowerOf2(length + field.Length));
        field.CopyTo(bytes.AsSpan(length));
        length += field.Length;
    }

    public void KeepOnly(ReadOnlySpan<byte> field)
    {
        if (field.IsEmpty)
            return;
        length = 0;
        Add(field);
    }
}
