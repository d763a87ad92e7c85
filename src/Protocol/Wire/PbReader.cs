using System.Runtime.CompilerServices;
using System.Text;

namespace Veyra.NetModule;

/// Walks over the fields of a message body. After a fault it stands at its end, so that every loop over it stops.
unsafe ref struct PbReader
{
    readonly byte* _start;
    readonly bool _isArray;
    byte* _field;
    byte* _position;
    byte* _end;

    public PbReader(byte* data, int start, int end, bool isArray)
    {
        _start = data;
        _field = _position = data + start;
        _end = data + end;
        _isArray = isArray;
        if (start > end)
            Fail(PbFunc.CutOff);
    }

    /// 0, or what was wrong.
    public int Code { get; private set; }

    /// The next field's key, or false at the end.
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public bool Next(out uint key)
    {
        key = 0;
        if (_position >= _end)
            return false;
        _field = _position;
        if (_end - _position >= 4)
        {
            var bytes = *(uint*)_position;
            key = (bytes & 0x7F) | (bytes >> 1 & 0x3F80) | (bytes >> 2 & 0x1FC000);
            if ((bytes & 0x808080) == 0x8080)
            {
                _position += 3;
                return true;
            }
            // Only the keys of message lists are longer.
            if ((bytes & 0x80808080) == 0x808080)
            {
                key |= bytes >> 3 & 0xFE00000;
                _position += 4;
                return true;
            }
        }
        key = (uint)Varint();
        return Code == 0;
    }

    /// A number, a bool or an enumeration.
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Read<T>(ref T value) where T : unmanaged
    {
        if (PbValue<T>.IsFixed)
            value = Has(sizeof(T)) ? *(T*)Take(sizeof(T)) : default;
        else
            value = PbValue<T>.FromBits(Varint());
    }

    public void Read(ref string? value)
    {
        if (Length(out var length))
            value = Encoding.UTF8.GetString(Take(length), length);
    }

    public void Read(ref byte[]? value)
    {
        if (Length(out var length))
            value = new ReadOnlySpan<byte>(Take(length), length).ToArray();
    }

    public void Read(List<string> values)
    {
        string? value = null;
        Read(ref value);
        if (value != null)
            values.Add(value);
    }

    /// A packed list. Its last element may run on behind the list, unless the list is strict.
    public void Read<T>(PBList<T> values, bool strict = false) where T : unmanaged
    {
        if (!Enter(out var outerEnd))
            return;
        var listEnd = _end;
        if (!strict)
            _end = outerEnd;
        while (_position < listEnd)
        {
            T value = default;
            Read(ref value);
            if (Code == 0)
                values.Add(value);
        }
        if (Code == 0)
            _end = outerEnd;
    }

    /// Narrows the reader to a message inside this one. `outerEnd` goes back to Leave.
    public bool Enter(out byte* outerEnd)
    {
        outerEnd = _end;
        if (!Length(out var length))
            return false;
        _end = _position + length;
        return true;
    }

    public void Leave(byte* outerEnd)
    {
        if (Code != 0)
            return;
        _position = _end;
        _end = outerEnd;
    }

    /// Takes all that is left as read, and whatever was wrong before as right.
    public void Ignore()
    {
        Code = 0;
        _position = _end;
    }

    /// Steps over a field that the message doesn't declare, and gives its bytes, key included.
    public ReadOnlySpan<byte> Unknown(uint key)
    {
        var after = PbFunc.Skip(key, _start, (int)(_position - _start), (int)(_end - _start), _isArray);
        if (after < 0 || after > _end - _start)
        {
            Fail(after < 0 ? after : PbFunc.CutOff);
            return default;
        }
        _position = _start + after;
        return new ReadOnlySpan<byte>(_field, (int)(_position - _field));
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    ulong Varint() => _position < _end && *_position < 0x80 ? *_position++ : LongVarint();

    ulong LongVarint()
    {
        ulong value = 0;
        var read = 0;
        if (PbFunc.DecodeVarValFromPtr(_position, ref read, ref value, (int)(_end - _position)) < 0)
            Fail(PbFunc.Overlong);
        else
            _position += read;
        return value;
    }

    bool Length(out int length)
    {
        length = (int)Varint();
        if (Code != 0)
            return false;
        if (length >= 0)
            return Has(length);
        Fail(PbFunc.Overlong);
        return false;
    }

    bool Has(int length)
    {
        if (_end - _position >= length)
            return true;
        Fail(PbFunc.CutOff);
        return false;
    }

    byte* Take(int length)
    {
        var taken = _position;
        _position += length;
        return taken;
    }

    void Fail(int code)
    {
        Code = code;
        _position = _end;
    }
}
