namespace Core.Memory;

/// A heap of its own. What is still in it goes with it; keep this object as long as its blocks are in use.
public sealed unsafe class MemAllocator : IDisposable
{
    nint heap = NativeMemFFI.HeapNew();

    ~MemAllocator() => Destroy();

    public nint Alloc(int size) => Keep(NativeMemFFI.HeapMalloc(Heap, size));

    public T* Alloc<T>() where T : unmanaged => (T*)Alloc(sizeof(T));

    public nint Zalloc(int size) => Keep(NativeMemFFI.HeapZalloc(Heap, size));

    public nint Realloc(nint ptr, int size) => Keep(NativeMemFFI.HeapRealloc(Heap, ptr, size));

    public void Free(nint ptr)
    {
        NativeMemFFI.Free(ptr);
        GC.KeepAlive(this);
    }

    /// The whole heap.
    public void Free() => Dispose();

    public void Dispose()
    {
        Destroy();
        GC.SuppressFinalize(this);
    }

    nint Heap => heap != 0 ? heap : throw new ObjectDisposedException(nameof(MemAllocator));

    void Destroy()
    {
        if (Interlocked.Exchange(ref heap, 0) is var old and not 0)
            NativeMemFFI.HeapDestroy(old);
    }

    /// Not finalized before the call has ended.
    nint Keep(nint ptr)
    {
        GC.KeepAlive(this);
        return ptr;
    }
}
