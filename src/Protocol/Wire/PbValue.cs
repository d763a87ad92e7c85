using System.Runtime.CompilerServices;

namespace Veyra.Protocol;

/// <summary>
/// Encoding of a number, a boolean or an enumeration value. Floating-point numbers have a fixed size; all others are varints of 64 bits.
/// Negative integers are sign-extended and take ten bytes.
/// </summary>
static unsafe class PbValue<T> where T : unmanaged
{
    public static bool IsFixed
    {
        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        get => typeof(T) == typeof(float) || typeof(T) == typeof(double);
    }

    /// <summary>Returns whether a value is the default, which isn't written. This includes -0.0.</summary>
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

    /// <summary>Returns the size of the value without its key.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static int Size(T value) => IsFixed ? sizeof(T) : PbFunc.encodeVarintSize(ToBits(value));
}
