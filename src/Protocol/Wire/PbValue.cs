using System.Runtime.CompilerServices;

namespace Veyra.Protocol;

/// How a number, a bool or an enumeration travels: floats as they are, all else as a varint of its 64 bits.
/// Signed values are extended by their sign, so a negative int takes ten bytes.
static unsafe class PbValue<T> where T : unmanaged
{
    public static bool IsFixed
    {
        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        get => typeof(T) == typeof(float) || typeof(T) == typeof(double);
    }

    /// Such a value is not written. -0.0 is one, NaN is not.
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static bool IsDefault(T value)
    {
        if (typeof(T) == typeof(float))
            return *(float*)&value == 0;
        return typeof(T) == typeof(double) ? *(double*)&value == 0 : ToBits(value) == 0;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static ulong ToBits(T value)
    {
        if (typeof(T) == typeof(bool))
            return *(byte*)&value;
        if (sizeof(T) == sizeof(ulong))
            return *(ulong*)&value;
        return typeof(T) == typeof(uint) ? *(uint*)&value : (ulong)*(int*)&value;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static T FromBits(ulong bits)
    {
        if (typeof(T) == typeof(bool))
            bits = (uint)bits != 0 ? 1u : 0;
        return *(T*)&bits;
    }

    /// Bytes of the value alone, without a key.
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static int Size(T value) => IsFixed ? sizeof(T) : PbFunc.encodeVarintSize(ToBits(value));
}
