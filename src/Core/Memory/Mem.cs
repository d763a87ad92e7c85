namespace Core.Memory;

/// <summary>Refers to one value in native memory. Copies refer to the same value, and only one of them may free it.</summary>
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

    /// <summary>Changes the address without freeing the old value.</summary>
    public void SetPtr(nint ptr) => Ptr = ptr;

    /// <summary>Moves the value to a reference-counted object, which then owns it.</summary>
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
