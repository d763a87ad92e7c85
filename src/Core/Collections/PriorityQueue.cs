/// <summary>A queue that returns its smallest element first, using the elements' own comparison.</summary>
public sealed class PriorityQueue<T> where T : IComparable<T>
{
    /// <summary>
    /// A binary heap: the children of index i are at 2i + 1 and 2i + 2, and no child is smaller
    /// than its parent. The smallest element is therefore at index 0.
    /// </summary>
    readonly List<T> data = [];

    public bool IsEmpty() => data.Count == 0;

    public T Peek() => data[0];

    public void Enqueue(T item)
    {
        data.Add(item);
        for (var at = data.Count - 1; at > 0;)
        {
            var parent = (at - 1) / 2;
            if (data[at].CompareTo(data[parent]) >= 0)
                return;
            (data[at], data[parent]) = (data[parent], data[at]);
            at = parent;
        }
    }

    public T Dequeue()
    {
        var smallest = data[0];
        // The last element fills the root so that the array has no gap, then sinks until neither
        // child is smaller.
        data[0] = data[^1];
        data.RemoveAt(data.Count - 1);
        for (int at = 0, child = 1; child < data.Count; child = 2 * at + 1)
        {
            // Swapping with the smaller child keeps the other child valid below its new parent.
            if (child + 1 < data.Count && data[child + 1].CompareTo(data[child]) < 0)
                child++;
            if (data[at].CompareTo(data[child]) <= 0)
                break;
            (data[at], data[child]) = (data[child], data[at]);
            at = child;
        }
        return smallest;
    }
}
