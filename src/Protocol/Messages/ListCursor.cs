using System.Collections;

namespace Veyra.NetModule;

/// The one enumerator of a list, used again by every loop over it.
sealed class ListCursor<T> : IEnumerator<T>
{
    List<T> _list = [];
    int _count;
    int _index;

    public T Current => _list[_index];

    object? IEnumerator.Current => Current;

    public ListCursor<T> Over(List<T> list, int count)
    {
        _list = list;
        _count = count;
        Reset();
        return this;
    }

    public bool MoveNext() => ++_index < _count;

    public void Reset() => _index = -1;

    public void Dispose() => Reset();
}
