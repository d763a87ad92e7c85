using System.Buffers.Binary;
using System.Numerics;

namespace Veyra.Protocol;

/// <summary>
/// Encodes and decodes the values of all messages. Invalid data gives a negative code, never an exception: -1 for an endless varint, -2 for
/// missing data, -3 for an unknown wire type, -4 for a negative length and -5 for a key without a value.
/// </summary>
public static unsafe class PbFunc
{
    internal const int Overlong = -1, CutOff = -2, UnknownKind = -3, NegativeLength = -4, NoValue = -5;

    const int LongestVarint = 10;

    public static int encodeVarint(byte[] dAtA, int offset, ulong v)
    {
        while (v >= 0x80)
        {
            dAtA[offset++] = (byte)(v | 0x80);
            v >>= 7;
        }
        dAtA[offset++] = (byte)v;
        return offset;
    }

    /// <summary>Returns the encoded size of a number: one byte per seven bits, from 1 to 10.</summary>
    public static int encodeVarintSize(ulong v) => (BitOperations.Log2(v | 1) * 9 + 73) >> 6;

    public static int decodeVarVal(byte[] dAtA, ref int iNdEx, ref ulong v, int l)
    {
        CheckEnd(dAtA, l);
        fixed (byte* data = dAtA)
            return DecodeVarValFromPtr(data, ref iNdEx, ref v, l);
    }

    public static int decodeVarVal(byte[] dAtA, ref int iNdEx, ref long v, int l)
    {
        var bits = (ulong)v;
        var code = decodeVarVal(dAtA, ref iNdEx, ref bits, l);
        v = (long)bits;
        return code;
    }

    public static int decodeVarVal(byte[] dAtA, ref int iNdEx, ref uint v, int l)
    {
        ulong bits = v;
        var code = decodeVarVal(dAtA, ref iNdEx, ref bits, l);
        v = (uint)bits;
        return code;
    }

    public static int decodeVarVal(byte[] dAtA, ref int iNdEx, ref int v, int l)
    {
        ulong bits = (uint)v;
        var code = decodeVarVal(dAtA, ref iNdEx, ref bits, l);
        v = (int)bits;
        return code;
    }

    public static int DecodeVarValFromPtr(byte* ptr, ref int pos, ref ulong v, int len)
    {
        for (var shift = 0; ; shift += 7)
        {
            if (pos >= len)
                return CutOff;
            var part = ptr[pos++];
            v |= (ulong)(part & 0x7F) << shift;
            if (part < 0x80)
                return 0;
            if (shift == 63)
                return Overlong;
        }
    }

    public static int DecodeVarValFromPtr(byte* ptr, ref int pos, ref long v, int len)
    {
        var bits = (ulong)v;
        var code = DecodeVarValFromPtr(ptr, ref pos, ref bits, len);
        v = (long)bits;
        return code;
    }

    public static int DecodeVarValFromPtr(byte* ptr, ref int pos, ref uint v, int len)
    {
        ulong bits = v;
        var code = DecodeVarValFromPtr(ptr, ref pos, ref bits, len);
        v = (uint)bits;
        return code;
    }

    public static int DecodeVarValFromPtr(byte* ptr, ref int pos, ref int v, int len)
    {
        ulong bits = (uint)v;
        var code = DecodeVarValFromPtr(ptr, ref pos, ref bits, len);
        v = (int)bits;
        return code;
    }

    /// <summary>Returns the offset after the value of a key. It can be beyond the end of the data, so the caller has to check it.</summary>
    public static int skipDefaultField(ulong key, byte[] dAtA, int iNdEx, int l)
    {
        CheckEnd(dAtA, l);
        fixed (byte* data = dAtA)
            return Skip(key, data, iNdEx, l, isArray: true);
    }

    public static int SkipDefaultFieldFromPtr(ulong key, byte* ptr, int pos, int len) =>
        Skip(key, ptr, pos, len, isArray: false);

    /// <summary>
    /// Skips a value and returns the offset after it, or a negative error code. For data that ends too early, the code differs between
    /// arrays and native memory.
    /// </summary>
    internal static int Skip(ulong key, byte* data, int position, int end, bool isArray)
    {
        if (isArray && position >= end)
            return NoValue;
        switch ((byte)key)
        {
            case 1:
                for (var count = 0; count < LongestVarint; count++)
                {
                    if (position >= end)
                        return CutOff;
                    if (data[position++] < 0x80)
                        return position;
                }
                return Overlong;
            case 2:
                return Advance(position, 4);
            case 3:
                return Advance(position, 8);
            case 4 or 5:
                var length = 0;
                var code = DecodeVarValFromPtr(data, ref position, ref length, end);
                if (code < 0)
                    return isArray ? code : Overlong;
                return length < 0 ? NegativeLength : Advance(position, length);
            default:
                return UnknownKind;
        }
    }

    static int Advance(int position, int length) => (int)Math.Min((long)position + length, int.MaxValue);

    /// <summary>Reads a number. The result is 0 if there isn't enough data.</summary>
    public static void DecodeFixed32FromPtr(byte* ptr, int pos, out float v, int len) =>
        v = len - pos < 4 ? 0 : BinaryPrimitives.ReadSingleLittleEndian(new ReadOnlySpan<byte>(ptr + pos, 4));

    public static void DecodeFixed32FromPtr(byte* ptr, int pos, out uint v, int len) =>
        v = len - pos < 4 ? 0 : BinaryPrimitives.ReadUInt32LittleEndian(new ReadOnlySpan<byte>(ptr + pos, 4));

    public static void DecodeFixed64FromPtr(byte* ptr, int pos, out double v, int len) =>
        v = len - pos < 8 ? 0 : BinaryPrimitives.ReadDoubleLittleEndian(new ReadOnlySpan<byte>(ptr + pos, 8));

    public static void DecodeFixed64FromPtr(byte* ptr, int pos, out ulong v, int len) =>
        v = len - pos < 8 ? 0 : BinaryPrimitives.ReadUInt64LittleEndian(new ReadOnlySpan<byte>(ptr + pos, 8));

    public static int Convert(float value, byte[] dAtA, int offset)
    {
        BinaryPrimitives.WriteSingleLittleEndian(dAtA.AsSpan(offset), value);
        return offset + 4;
    }

    public static int Convert(double value, byte[] dAtA, int offset)
    {
        BinaryPrimitives.WriteDoubleLittleEndian(dAtA.AsSpan(offset), value);
        return offset + 8;
    }

    public static int FindNextPowerOf2(int v) => v < 2 ? 1 : (int)BitOperations.RoundUpToPowerOf2((uint)v);

    static void CheckEnd(byte[] dAtA, int end) => ArgumentOutOfRangeException.ThrowIfGreaterThan(end, dAtA.Length);
}
