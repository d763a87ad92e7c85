namespace Core.Memory;

/// One value in native memory. Copies mean the same one, and one of them frees it.
public unsafe struct Mem<T>(nint ptr) : IDisposable where T : unmanaged
{
    public Mem(in T value) : this(NativeMemFFI.Alloc(sizeof(T))) => Value = value;

    public Mem(MemAllocator allocator) : this((nint)allocator.Alloc<T>())
    {
    }

    public static Mem<T> Zero => default;

    public nint Ptr { get; private set; } = ptr;

    public readonly ref T Value => ref *(T*)Ptr;

    public static Mem<T> Create() => new(NativeMemFFI.Zalloc(sizeof(T)));

    /// What was there before isn't freed.
    public void SetPtr(nint ptr) => Ptr = ptr;

    /// The new object owns it from now on.
    public Rc<T> ToRc()
    {
        var ptr = Ptr;
        Ptr = 0;
        return new Rc<T>(ptr);
    }

    public void Dispose()
    {
        NativeMemFFI.Free(Ptr);
        Ptr = 0;
    }
}
