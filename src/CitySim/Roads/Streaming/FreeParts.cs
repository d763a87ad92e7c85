namespace CitySim.Roads.Streaming;

/// <summary>Keeps track of the free ranges of a growing array.</summary>
sealed class FreeParts
{
    readonly List<Slice> free = [];

    /// <summary>Length that the array needs.</summary>
    int length;

    /// <summary>Copies the items into a free range, enlarges the array if necessary, and returns where the range starts.</summary>
    internal int Put<T>(T[] items, ref T[] all)
    {
        var start = Take(items.Length);
        if (all.Length < length)
            Array.Resize(ref all, length * 3 / 2);
        items.CopyTo(all, start);
        return start;
    }

    int Take(int count)
    {
        for (var i = 0; i < free.Count; i++)
            if (free[i] is var part && part.Count >= count)
            {
                if (part.Count == count)
                    free.RemoveAt(i);
                else
                    free[i] = new Slice(part.Start + count, part.Count - count);
                return part.Start;
            }
        length += count;
        return length - count;
    }

    internal void GiveBack(int start, int count)
    {
        if (count == 0)
            return;
        var at = free.FindIndex(part => part.Start > start);
        at = at < 0 ? free.Count : at;
        free.Insert(at, new Slice(start, count));
        if (at + 1 < free.Count && start + count == free[at + 1].Start)
        {
            free[at] = new Slice(start, count + free[at + 1].Count);
            free.RemoveAt(at + 1);
        }
        if (at > 0 && free[at - 1].Start + free[at - 1].Count == start)
        {
            free[at - 1] = new Slice(free[at - 1].Start, free[at - 1].Count + free[at].Count);
            free.RemoveAt(at);
        }
    }
}
