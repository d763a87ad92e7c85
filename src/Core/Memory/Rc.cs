namespace Core.Memory;

/// <summary>A value in native memory with several owners. The last one frees it, at the latest when it is finalised.</summary>
public sealed unsafe class Rc<T> : IDisposable where T : unmanaged
{
    nint data;

    public Rc(nint data)
    {
        this.data = data;
        // The value leaves its heap, because the finaliser runs on another thread and must not change a shared heap.
        if (data != 0)
            NativeMemFFI.Detach(data);
    }

    public Rc(MemAllocator allocater) : this((nint)allocater.Alloc<T>())
    {
    }

    public Rc(Rc<T> other) : this(other.data)
    {
        if (data != 0)
            NativeMemFFI.Share(data);
        GC.KeepAlive(other);
    }

    Rc(in T value) : this(NativeMemFFI.Alloc(sizeof(T))) => Data = value;

    ~Rc() => Release();

    public ref T Data => ref *(T*)data;

    public static implicit operator Rc<T>(in T value) => new(value);

    /// <summary>Moves the value to a plain handle, which then owns it.</summary>
    public Mem<T> ToMem() => new(Interlocked.Exchange(ref data, 0));

    public void Dispose()
    {
        Release();
        GC.SuppressFinalize(this);
    }

    void Release() => NativeMemFFI.Free(Interlocked.Exchange(ref data, 0));
}
