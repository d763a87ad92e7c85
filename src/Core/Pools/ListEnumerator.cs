using System.Collections;

namespace Core;

/// Walks over the first elements of a list. A list keeps its own and uses it again, so that loops allocate nothing.
public sealed class ListEnumerator<T> : IEnumerator<T>, IReference
{
    List<T>? data;
    int index = -1;
    int count;

    public T Current => data![index];

    object? IEnumerator.Current => Current;

    public static ListEnumerator<T> Create() => ReferencePool.Get<ListEnumerator<T>>();

    /// Stands before the first element then.
    public void SetData(List<T> list, int count)
    {
        data = list;
        this.count = count;
        index = -1;
    }

    public bool MoveNext() => ++index < count;

    public void Reset() => index = -1;

    /// Called by every foreach at its end, so it only goes back to the start.
    public void Dispose() => Reset();

    /// Gives it back to its pool.
    public void Drop() => ReferencePool.Release(this);

    public void Clear() => data = null;
}
