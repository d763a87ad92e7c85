namespace Core.Memory;

/// <summary>A separate native heap. Its blocks are freed with it, so keep this object alive as long as they are in use.</summary>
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

    /// <summary>Frees the whole heap.</summary>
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

    /// <summary>Keeps this object from being finalised before the native call has returned.</summary>
    nint Keep(nint ptr)
    {
        GC.KeepAlive(this);
        return ptr;
    }
}
