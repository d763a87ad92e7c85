namespace Veyra.Protocol;

/// The fields that a message received but doesn't declare, as they came. They are written again behind the known ones.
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
        // Doubles, so that a body of nothing but small unknown fields costs no more than its length.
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
