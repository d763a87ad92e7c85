namespace Veyra.NetModule;

/// The fields that a message received but doesn't declare, as they came. They are written again behind the known ones.
struct UnknownFields
{
    byte[]? _bytes;
    int _length;

    public readonly int Length => _length;

    public readonly ReadOnlySpan<byte> Bytes => _bytes.AsSpan(0, _length);

    public void Add(ReadOnlySpan<byte> field)
    {
        if (field.IsEmpty)
            return;
        // Doubles, so that a body of nothing but small unknown fields costs no more than its length.
        if (_length + field.Length > (_bytes?.Length ?? 0))
            Array.Resize(ref _bytes, PbFunc.FindNextPowerOf2(_length + field.Length));
        field.CopyTo(_bytes.AsSpan(_length));
        _length += field.Length;
    }

    public void KeepOnly(ReadOnlySpan<byte> field)
    {
        if (field.IsEmpty)
            return;
        _length = 0;
        Add(field);
    }
}
