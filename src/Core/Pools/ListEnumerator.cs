using System.Collections;

namespace Core;

/// <summary>Enumerates the first elements of a list. Each list keeps its own enumerator, so that loops allocate nothing.</summary>
public sealed class ListEnumerator<T> : IEnumerator<T>, IReference
{
    List<T>? data;
    int index = -1;
    int count;

    public T Current => data![index];

    object? IEnumerator.Current => Current;

    public static ListEnumerator<T> Create() => ReferencePool.Get<ListEnumerator<T>>();

    /// <summary>Sets the list and the number of elements, and starts before the first one.</summary>
    public void SetData(List<T> list, int count)
    {
        data = list;
        this.count = count;
        index = -1;
    }

    public bool MoveNext() => ++index < count;

    public void Reset() => index = -1;

    /// <summary>Restarts the enumeration instead of releasing the object, because every foreach loop calls this at its end.</summary>
    public void Dispose() => Reset();

    /// <summary>Returns the enumerator to its pool.</summary>
    public void Drop() => ReferencePool.Release(this);

    public void Clear() => data = null;
}
