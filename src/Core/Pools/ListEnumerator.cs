using System.Collections;

namespace Veyra.Framework.Lib;

/// Walks over the first elements of a list. A list keeps its own and uses it again, so that loops allocate nothing.
public sealed class ListEnumerator<T> : IEnumerator<T>, IReference
{
    List<T>? _data;
    int _index = -1;
    int _count;

    public T Current => _data![_index];

    object? IEnumerator.Current => Current;

    public static ListEnumerator<T> Create() => ReferencePool.Get<ListEnumerator<T>>();

    /// Stands before the first element then.
    public void SetData(List<T> list, int count)
    {
        _data = list;
        _count = count;
        _index = -1;
    }

    public bool MoveNext() => ++_index < _count;

    public void Reset() => _index = -1;

    /// Called by every foreach at its end, so it only goes back to the start.
    public void Dispose() => Reset();

    /// Gives it back to its pool.
    public void Drop() => ReferencePool.Release(this);

    public void Clear() => _data = null;
}
