using System.Collections;

namespace Core.Memory;

/// <summary>A map in native memory, sorted by key. Copies share the memory, and only one of them may free it.</summary>
public unsafe struct MemMap<TKey, TValue> : IEnumerable<KeyValuePair<TKey, TValue>>, IDisposable
    where TKey : unmanaged, IComparable<TKey> where TValue : unmanaged
{
    /// <summary>Number of pairs from which interpolation search is worth its cost.</summary>
    const int GuessFrom = 33;

    KVPair* pairs;

    public MemMap(nint ptr, int capacity, int count)
    {
        pairs = (KVPair*)ptr;
        (Capacity, Count) = (capacity, count);
    }

    public MemMap(int capacity)
    {
        Capacity = capacity < 1 ? 4 : capacity;
        pairs = (KVPair*)NativeMemFFI.Alloc(NativeMemFFI.SizeOf<KVPair>(Capacity));
    }

    public int Count { get; private set; }

    public int Capacity { get; private set; }

    public TValue this[TKey key]
    {
        readonly get => Find(key, out var at) ? pairs[at].value
            : throw new KeyNotFoundException($"The key {key} was not found in the map.");
        set => Add(key, value);
    }

    /// <summary>Adds a pair, or replaces the value of an existing key.</summary>
    public void Add(TKey key, TValue value)
    {
        if (Count == Capacity)
        {
            var capacity = (int)Math.Clamp(Capacity * 2L, 4, int.MaxValue);
            pairs = (KVPair*)NativeMemFFI.Realloc((nint)pairs, NativeMemFFI.SizeOf<KVPair>(capacity));
            Capacity = capacity;
        }
        if (Find(key, out var at))
        {
            pairs[at].value = value;
            return;
        }
        NativeMemFFI.Move((nint)(pairs + at + 1), (nint)(pairs + at), (Count - at) * sizeof(KVPair));
        pairs[at] = new KVPair { key = key, value = value };
        Count++;
    }

    /// <summary>Returns whether the key exists. Otherwise, <paramref name="value"/> stays unchanged.</summary>
    public readonly bool TryGetValue(TKey key, ref TValue value)
    {
        if (!Find(key, out var at))
            return false;
        value = pairs[at].value;
        return true;
    }

    public readonly bool ContainsKey(TKey key) => Find(key, out _);

    public bool Remove(TKey key)
    {
        if (!Find(key, out var at))
            return false;
        Count--;
        NativeMemFFI.Move((nint)(pairs + at), (nint)(pairs + at + 1), (Count - at) * sizeof(KVPair));
        return true;
    }

    public void Clear() => Count = 0;

    public readonly TKey[] GetKeys()
    {
        var keys = new TKey[Count];
        for (var i = 0; i < Count; i++)
            keys[i] = pairs[i].key;
        return keys;
    }

    public readonly TValue[] GetValues()
    {
        var values = new TValue[Count];
        for (var i = 0; i < Count; i++)
            values[i] = pairs[i].value;
        return values;
    }

    public readonly Enumerator GetEnumerator() => new(this);

    readonly IEnumerator<KeyValuePair<TKey, TValue>> IEnumerable<KeyValuePair<TKey, TValue>>.GetEnumerator() => GetEnumerator();

    readonly IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public void Dispose()
    {
        NativeMemFFI.Free((nint)pairs);
        this = default;
    }

    /// <summary>Returns the index of the key, or the index where it would have to be inserted.</summary>
    internal readonly int BinarySearch(TKey key)
    {
        if (Count == 0 || key.CompareTo(pairs[0].key) <= 0)
            return 0;
        var (left, right) = (1, Count - 1);
        if (key.CompareTo(pairs[right].key) is var last and >= 0)
            return last > 0 ? Count : right;
        if (Count >= GuessFrom && Guess(key) is var guess && guess >= left && guess < right)
        {
            var side = key.CompareTo(pairs[guess].key);
            if (side == 0)
                return guess;
            (left, right) = side < 0 ? (left, guess) : (guess + 1, right);
        }
        while (right >= left)
        {
            var middle = left + (right - left >> 1);
            var side = key.CompareTo(pairs[middle].key);
            if (side == 0)
                return middle;
            (left, right) = side > 0 ? (middle + 1, right) : (left, middle - 1);
        }
        return left;
    }

    readonly bool Find(TKey key, out int at)
    {
        at = BinarySearch(key);
        return at < Count && key.CompareTo(pairs[at].key) == 0;
    }

    /// <summary>
    /// Estimates the index of a key from its value, which is exact for evenly spaced numbers. Returns 0 for other keys or if there is no
    /// useful estimate.
    /// </summary>
    readonly int Guess(TKey key)
    {
        var (first, last) = (ToNumber(pairs[0].key), ToNumber(pairs[Count - 1].key));
        var place = (Count - 1) * ((ToNumber(key) - first) / (last - first));
        return place >= 1 && place < Count - 1 ? (int)place : 0;
    }

    static double ToNumber(TKey key) =>
        typeof(TKey) == typeof(int) ? *(int*)&key
        : typeof(TKey) == typeof(long) ? *(long*)&key
        : typeof(TKey) == typeof(float) ? *(float*)&key
        : typeof(TKey) == typeof(double) ? *(double*)&key : double.NaN;

    struct KVPair
    {
        public TKey key;
        public TValue value;
    }

    /// <summary>Enumerates the map as it was at the start. Don't change it in the meantime.</summary>
    public struct Enumerator(MemMap<TKey, TValue> map) : IEnumerator<KeyValuePair<TKey, TValue>>
    {
        int index = -1;

        public readonly KeyValuePair<TKey, TValue> Current =>
            (uint)index < (uint)map.Count ? new(map.pairs[index].key, map.pairs[index].value) : default;

        readonly object IEnumerator.Current => Current;

        public bool MoveNext() => ++index < map.Count;

        public void Reset() => index = -1;

        public readonly void Dispose()
        {
        }
    }
}
