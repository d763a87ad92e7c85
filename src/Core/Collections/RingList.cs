/// A queue on a ring that doubles when it is full. A reader can stop at a position noted earlier, and so handle only what was there when
/// it began.
public sealed class RingList<T>(int b = 8)
{
    T[] list = new T[1 << b];
    uint rPos;

    public uint WritePos { get; private set; }

    public bool IsEmpty() => rPos == WritePos;

    public uint Count() => WritePos - rPos;

    /// False when the ring had to grow; the element is stored all the same.
    public bool Set(T func)
    {
        var fits = Count() < list.Length;
        if (!fits)
            Grow();
        list[WritePos++ & list.Length - 1] = func;
        return fits;
    }

    /// The oldest, or the default value when there is none.
    public T? Get() => Get(WritePos);

    /// Nothing at or behind the noted position, which holds until the ring grows or is cleaned.
    public T? Get(uint lastPos) => rPos >= lastPos ? default : list[rPos++ & list.Length - 1];

    public void Clean() => rPos = WritePos = 0;

    void Grow()
    {
        var larger = new T[list.Length * 2];
        var start = (int)(rPos & list.Length - 1);
        list.AsSpan(start).CopyTo(larger);
        list.AsSpan(0, start).CopyTo(larger.AsSpan(list.Length - start));
        rPos = 0;
        WritePos = (uint)list.Length;
        list = larger;
    }
}
