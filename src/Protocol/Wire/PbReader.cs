using System.Runtime.CompilerServices;
using System.Text;

namespace Veyra.Protocol;

/// <summary>Reads the fields of a message body. After an error, the reader is at its end, so that all loops stop.</summary>
unsafe ref struct PbReader
{
    readonly byte* start;
    readonly bool isArray;
    byte* field;
    byte* position;
    byte* end;

    public PbReader(byte* data, int start, int end, bool isArray)
    {
        this.start = data;
        field = position = data + start;
        this.end = data + end;
        this.isArray = isArray;
        if (start > end)
            Fail(PbFunc.CutOff);
    }

    /// <summary>0, or the negative code of the first error.</summary>
    public int Code { get; private set; }

    /// <summary>Reads the key of the next field. Returns false at the end.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public bool Next(out uint key)
    {
        key = 0;
        if (position >= end)
            return false;
        field = position;
        if (end - position >= 4)
        {
            var bytes = *(uint*)position;
            key = (bytes & 0x7F) | (bytes >> 1 & 0x3F80) | (bytes >> 2 & 0x1FC000);
            if ((bytes & 0x808080) == 0x8080)
            {
                position += 3;
                return true;
            }
            // Only the keys of message lists need four bytes.
            if ((bytes & 0x80808080) == 0x808080)
            {
                key |= bytes >> 3 & 0xFE00000;
                position += 4;
                return true;
            }
        }
        key = (uint)Varint();
        return Code == 0;
    }

    /// <summary>Reads a number, a boolean or an enumeration value.</summary>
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

    /// <summary>
    /// Reads a packed list. Unless <paramref name="strict"/> is true, the last element may extend beyond the end of the list.
    /// </summary>
    public void Read<T>(PBList<T> values, bool strict = false) where T : unmanaged
    {
        if (!Enter(out var outerEnd))
            return;
        var listEnd = end;
        if (!strict)
            end = outerEnd;
        while (position < listEnd)
        {
            T value = default;
            Read(ref value);
            if (Code == 0)
                values.Add(value);
        }
        if (Code == 0)
            end = outerEnd;
    }

    /// <summary>Limits the reader to a nested message. Pass <paramref name="outerEnd"/> to <see cref="Leave"/> afterwards.</summary>
    public bool Enter(out byte* outerEnd)
    {
        outerEnd = end;
        if (!Length(out var length))
            return false;
        end = position + length;
        return true;
    }

    public void Leave(byte* outerEnd)
    {
        if (Code != 0)
            return;
        position = end;
        end = outerEnd;
    }

    /// <summary>Skips the rest of the data and clears any error.</summary>
    public void Ignore()
    {
        Code = 0;
        position = end;
    }

    /// <summary>Skips an unknown field and returns its bytes, including the key.</summary>
    public ReadOnlySpan<byte> Unknown(uint key)
    {
        var after = PbFunc.Skip(key, start, (int)(position - start), (int)(end - start), isArray);
        if (after < 0 || after > end - start)
        {
            Fail(after < 0 ? after : PbFunc.CutOff);
            return default;
        }
        position = start + after;
        return new ReadOnlySpan<byte>(field, (int)(position - field));
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    ulong Varint() => position < end && *position < 0x80 ? *position++ : LongVarint();

    ulong LongVarint()
    {
        ulong value = 0;
        var read = 0;
        if (PbFunc.DecodeVarValFromPtr(position, ref read, ref value, (int)(end - position)) < 0)
            Fail(PbFunc.Overlong);
        else
            position += read;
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
        if (end - position >= length)
            return true;
        Fail(PbFunc.CutOff);
        return false;
    }

    byte* Take(int length)
    {
        var taken = position;
        position += length;
        return taken;
    }

    void Fail(int code)
    {
        Code = code;
        position = end;
    }
}
