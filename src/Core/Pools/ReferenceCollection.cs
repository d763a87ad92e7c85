/*
 * Keeps the free objects of one type in a queue and counts each movement. ReferencePool holds one
 * collection for each type and routes its calls here. Both Get methods go through TakeFree, which
 * updates the counters and returns null if the queue is empty, so that the caller creates the
 * object.
 */
namespace Core;

/// <summary>The free objects of one type, which are reused oldest first, and usage statistics.</summary>
public sealed class ReferenceCollection(Type referenceType)
{
    readonly Queue<IReference> references = new();

    public Type ReferenceType => referenceType;

    public int UnusedReferenceCount => references.Count;

    public int UsingReferenceCount { get; private set; }

    public int GetReferenceCount { get; private set; }

    public int ReleaseReferenceCount { get; private set; }

    public int AddReferenceCount { get; private set; }

    public int RemoveReferenceCount { get; private set; }

    /// <summary>
    /// Tells the cache in ReferencePool that this collection was discarded, so that it looks up a
    /// new one.
    /// </summary>
    internal bool IsDropped { get; private set; }

    internal ReferencePoolInfo Info => new(referenceType, UnusedReferenceCount, UsingReferenceCount, GetReferenceCount,
        ReleaseReferenceCount, AddReferenceCount, RemoveReferenceCount);

    public T Get<T>() where T : class, IReference, new()
    {
        // The queue holds objects of referenceType only, so another T would fail in the cast or
        // bring a foreign type into the counts.
        if (typeof(T) != referenceType)
            throw new ArgumentException("Type is invalid.");
        return (T)(TakeFree() ?? new T());
    }

    public IReference Get() => TakeFree() ?? (IReference)Activator.CreateInstance(referenceType)!;

    public void Release(IReference reference)
    {
        // Clear runs first: if it throws, the object isn't queued and the counters stay as they
        // were.
        reference.Clear();
        references.Enqueue(reference);
        ReleaseReferenceCount++;
        UsingReferenceCount--;
    }

    public void Add(int count)
    {
        for (; count > 0; count--)
        {
            references.Enqueue((IReference)Activator.CreateInstance(referenceType)!);
            AddReferenceCount++;
        }
    }

    public void Remove(int count)
    {
        // Removes no more than there are: with 3 free objects, Remove(5) takes 3. A negative count
        // removes nothing.
        for (count = Math.Min(count, references.Count); count > 0; count--)
        {
            references.Dequeue();
            RemoveReferenceCount++;
        }
    }

    public void RemoveAll() => Remove(references.Count);

    internal void Drop()
    {
        RemoveAll();
        IsDropped = true;
    }

    IReference? TakeFree()
    {
        UsingReferenceCount++;
        GetReferenceCount++;
        if (references.TryDequeue(out var free))
            return free;
        // An object created on demand counts as added too: after Add(2) and three Gets,
        // AddReferenceCount is 3.
        AddReferenceCount++;
        return null;
    }
}
