using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Core.Memory;

/// <summary>
/// Allocates memory outside the garbage collector. A block knows its heap, so <see cref="Free"/> accepts blocks from any heap. All blocks
/// are aligned to at least 16 bytes.
/// </summary>
public static unsafe class NativeMemFFI
{
    internal const string Missing = "Failed to allocate native memory";

    /// <summary>Number of extra bytes behind a block while tests watch allocations, to detect writes beyond its end.</summary>
    internal const int Fence = 16;

    const int Header = 48, Alignment = 16;

    /// <summary>Called by tests for each new block, with its address and size.</summary>
    internal static Action<nint, int>? Taken { get; set; }

    /// <summary>Called by tests for each block before it is freed.</summary>
    internal static Action<nint>? Freed { get; set; }

    public static nint Alloc(int size) => Take(0, size, Alignment, false);

    public static nint Zalloc(int size) => Take(0, size, Alignment, true);

    /// <summary>Changes the size of a block and keeps as much of its content as fits. Allocates a new block if the address is 0.</summary>
    public static nint Realloc(nint ptr, int size) => ReallocAligned(ptr, size, Alignment);

    /// <summary>Frees a block when its last owner calls this.</summary>
    public static void Free(nint ptr)
    {
        if (ptr == 0 || Interlocked.Decrement(ref At(ptr)->Others) >= 0)
            return;
        Freed?.Invoke(ptr);
        Detach(ptr);
        NativeMemory.Free((void*)At(ptr)->Start);
    }

    public static nint MallocAligned(int size, int alignment) => Take(0, size, alignment, false);

    public static nint ZallocAligned(int size, int alignment) => Take(0, size, alignment, true);

    public static nint ReallocAligned(nint ptr, int size, int alignment)
    {
        var heap = ptr == 0 ? 0 : At(ptr)->Heap;
        var block = Take(heap, size, alignment, false);
        if (ptr == 0)
            return block;
        Copy(block, ptr, Math.Min(size, At(ptr)->Size));
        Free(ptr);
        return block;
    }

    public static nint HeapNew() => Zalloc(sizeof(nint));

    /// <summary>Frees a heap with all blocks that are still in it.</summary>
    public static void HeapDelete(nint heap)
    {
        while (*(nint*)heap is var first and not 0)
        {
            At(first)->Others = 0;
            Free(first);
        }
        Free(heap);
    }

    public static void HeapDestroy(nint heap) => HeapDelete(heap);

    public static nint HeapMalloc(nint heap, int size) => Take(heap, size, Alignment, false);

    public static nint HeapZalloc(nint heap, int size) => Take(heap, size, Alignment, true);

    public static nint HeapRealloc(nint heap, nint ptr, int size) => ptr == 0 ? HeapMalloc(heap, size) : Realloc(ptr, size);

    public static void Fill(nint ptr, int value, int size) => NativeMemory.Fill((void*)ptr, (nuint)size, (byte)value);

    /// <summary>Copies memory. Both ranges may overlap.</summary>
    public static void Move(nint dest, nint src, int size) => Buffer.MemoryCopy((void*)src, (void*)dest, size, size);

    public static void Copy(nint dest, nint src, int size) => Unsafe.CopyBlockUnaligned((void*)dest, (void*)src, (uint)size);

    /// <summary>Adds an owner, who also has to free the block.</summary>
    internal static void Share(nint ptr) => Interlocked.Increment(ref At(ptr)->Others);

    /// <summary>Removes a block from its heap, so that it outlives the heap.</summary>
    internal static void Detach(nint ptr)
    {
        var block = At(ptr);
        if (block->Heap == 0)
            return;
        *(block->Before == 0 ? (nint*)block->Heap : &At(block->Before)->After) = block->After;
        if (block->After != 0)
            At(block->After)->Before = block->Before;
        block->Heap = block->Before = block->After = 0;
    }

    /// <summary>Returns the size in bytes of this many values. Throws if it is too large.</summary>
    internal static int SizeOf<T>(int count) where T : unmanaged => count < 0 || (long)count * sizeof(T) > int.MaxValue
        ? throw new OutOfMemoryException(Missing) : count * sizeof(T);

    static Block* At(nint ptr) => (Block*)(ptr - Header);

    static nint Take(nint heap, int size, int alignment, bool isEmpty)
    {
        if (size < 0)
            throw new OutOfMemoryException(Missing);
        if (!BitOperations.IsPow2(alignment))
            throw new ArgumentException($"{alignment} is no power of two.");
        var length = (nuint)Header + (nuint)size + (nuint)(alignment > Alignment ? alignment : 0) + (Taken == null ? 0 : (nuint)Fence);
        void* start;
        try
        {
            start = isEmpty ? NativeMemory.AllocZeroed(length) : NativeMemory.Alloc(length);
        }
        catch (OutOfMemoryException)
        {
            throw new OutOfMemoryException(Missing);
        }
        var ptr = (nint)start + Header;
        if (alignment > Alignment)
            ptr = ptr + alignment - 1 & -(nint)alignment;
        *At(ptr) = new Block { Start = (nint)start, Heap = heap, Size = size };
        if (heap != 0)
        {
            At(ptr)->After = *(nint*)heap;
            if (At(ptr)->After != 0)
                At(At(ptr)->After)->Before = ptr;
            *(nint*)heap = ptr;
        }
        Taken?.Invoke(ptr, size);
        return ptr;
    }

    /// <summary>Header in front of each block.</summary>
    struct Block
    {
        public nint Start, Heap, Before, After;
        public int Size, Others;
    }
}
