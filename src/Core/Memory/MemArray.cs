/*
 * Pairs the address of a native block with its element count and gives bounds-checked access to
 * the elements. The indexer, Set and the enumerator go through Get, while ToArray copies the whole
 * block to a managed array. Resize and Dispose update only the handle they are called on, so other
 * copies keep the old address and length.
 */
using System.Collections;

namespace Core.Memory;

/// <summary>An array in native memory. Copies share the memory, and only one of them may free it.</summary>
public unsafe struct MemArray<T> : IEnumerable<T>, IDisposable where T : unmanaged
{
    public MemArray(nint ptr, int length) => (Ptr, Length) = (ptr, length);

    /// <summary>Creates an array with uninitialised elements.</summary>
    public MemArray(int length) : this(NativeMemFFI.Alloc(NativeMemFFI.SizeOf<T>(length)), length)
    {
    }

    public int Length { get; private set; }

    public readonly int Count => Length;

    public nint Ptr { get; private set; }

    public readonly ref T this[int index] => ref Get(index);

    public static explicit operator T[](MemArray<T> array) => array.ToArray();

    /// <summary>
    /// Allocates a native copy, so the result of this implicit conversion has to be disposed.
    /// </summary>
    public static implicit operator MemArray<T>(T[] array) => array.ToMemArray();

    public readonly ref T Get(int index)
    {
        // As uint, -1 becomes 4294967295, so one comparison rejects negative indexes too.
        if ((uint)index >= (uint)Length)
            throw new IndexOutOfRangeException();
        return ref ((T*)Ptr)[index];
    }

    public readonly void Set(int index, in T val) => Get(index) = val;

    /// <summary>
    /// Moves the elements to a new block, so earlier references and enumerators become invalid;
    /// added elements are uninitialised.
    /// </summary>
    public void Resize(int newLength) => (Ptr, Length) = (NativeMemFFI.Realloc(Ptr, NativeMemFFI.SizeOf<T>(newLength)), newLength);

    public readonly T[] ToArray() => new ReadOnlySpan<T>((void*)Ptr, Length).ToArray();

    public readonly Enumerator GetEnumerator() => new(this);

    readonly IEnumerator<T> IEnumerable<T>.GetEnumerator() => GetEnumerator();

    readonly IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public void Dispose()
    {
        NativeMemFFI.Free(Ptr);
        (Ptr, Length) = (0, 0);
    }

    /// <summary>Enumerates the array as it was at the start. Don't resize it in the meantime.</summary>
    public struct Enumerator(MemArray<T> array) : IEnumerator<T>
    {
        int index = -1;

        public readonly T Current => array.Get(index);

        readonly object IEnumerator.Current => Current;

        public bool MoveNext() => ++index < array.Length;

        public void Reset() => index = -1;

        public readonly void Dispose()
        {
        }
    }
}
