/// A queue on a ring that doubles when it is full. A reader can stop at a position noted earlier, and so handle only what was there when it began.
public sealed class RingList<T>(int b = 8)
{
    T[] _list = new T[1 << b];
    uint _rPos;

    public uint WritePos { get; private set; }

    public bool IsEmpty() => _rPos == WritePos;

    public uint Count() => WritePos - _rPos;

    /// False when the ring had to grow; the element is stored all the same.
    public bool Set(T func)
    {
        var fits = Count() < _list.Length;
        if (!fits)
            Grow();
        _list[WritePos++ & _list.Length - 1] = func;
        return fits;
    }

    /// The oldest, or the default value when there is none.
    public T? Get() => Get(WritePos);

    /// Nothing at or behind the noted position, which holds until the ring grows or is cleaned.
    public T? Get(uint lastPos) => _rPos >= lastPos ? default : _list[_rPos++ & _list.Length - 1];

    public void Clean() => _rPos = WritePos = 0;

    void Grow()
    {
        var larger = new T[_list.Length * 2];
        var start = (int)(_rPos & _list.Length - 1);
        _list.AsSpan(start).CopyTo(larger);
        _list.AsSpan(0, start).CopyTo(larger.AsSpan(_list.Length - start));
        (_rPos, WritePos) = (0, (uint)_list.Length);
        _list = larger;
    }
}
