/*
 * Copies managed arrays, lists and spans to new native arrays, which the caller has to dispose.
 */
using System.Runtime.InteropServices;

namespace Core.Memory;

public static unsafe class MemArrayExtension
{
    /// <summary>
    /// A null array converts to an empty span and gives an array of length 0.
    /// </summary>
    public static MemArray<T> ToMemArray<T>(this T[] array) where T : unmanaged => ToMemArray((ReadOnlySpan<T>)array);

    /// <summary>Copies the first elements of a list.</summary>
    public static MemArray<T> ToMemArray<T>(this List<T> list, int length) where T : unmanaged =>
        ToMemArray((ReadOnlySpan<T>)CollectionsMarshal.AsSpan(list)[..length]);

    public static MemArray<T> ToMemArray<T>(this ReadOnlySpan<T> values) where T : unmanaged
    {
        var array = new MemArray<T>(values.Length);
        values.CopyTo(new Span<T>((void*)array.Ptr, values.Length));
        return array;
    }
}
