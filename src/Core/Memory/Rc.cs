namespace Core.Memory;

/// One value in native memory that several can own. The last one frees it, if need be when it is collected.
public sealed unsafe class Rc<T> : IDisposable where T : unmanaged
{
    nint data;

    public Rc(nint data)
    {
        this.data = data;
        // Whoever finalizes this must not touch a heap that others use.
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

    /// The handle owns it from now on.
    public Mem<T> ToMem() => new(Interlocked.Exchange(ref data, 0));

    public void Dispose()
    {
        Release();
        GC.SuppressFinalize(this);
    }

    void Release() => NativeMemFFI.Free(Interlocked.Exchange(ref data, 0));
}
