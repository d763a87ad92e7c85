/// <summary>
/// A queue in a ring buffer that doubles its size when it is full. A reader can note <see cref="WritePos"/> first and then handle only the
/// elements up to there.
/// </summary>
public sealed class RingList<T>(int b = 8)
{
    T[] list = new T[1 << b];
    uint rPos;

    public uint WritePos { get; private set; }

    public bool IsEmpty() => rPos == WritePos;

    public uint Count() => WritePos - rPos;

    /// <summary>Adds an element. Returns false if the buffer had to grow; the element is added in any case.</summary>
    public bool Set(T func)
    {
        var fits = Count() < list.Length;
        if (!fits)
            Grow();
        list[WritePos++ & list.Length - 1] = func;
        return fits;
    }

    /// <summary>Removes and returns the oldest element, or returns the default value if there is none.</summary>
    public T? Get() => Get(WritePos);

    /// <summary>
    /// Removes and returns the oldest element before a noted position, or returns the default value. The position becomes invalid when the
    /// buffer grows or is cleared.
    /// </summary>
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
