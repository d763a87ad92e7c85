namespace CitySim.Roads;

/// Finds the shortest way from one number to another, whatever they stand for. It keeps what one search needs for the next.
public abstract class GraphSearch(int count)
{
    readonly float[] lengths = new float[count];
    readonly int[] cameFrom = new int[count];
    readonly PriorityQueue<int, float> openSet = new();

    /// Calls Reach for all that one gets to from there.
    protected abstract void Visit(int from);

    /// Metres that are left from there at least.
    protected abstract float LeastFrom(int place);

    /// From where one gets there, or -1.
    protected int Before(int place) => cameFrom[place];

    /// Fills the list from the start to the nearest of the goals. False when there is no way.
    protected bool Find(int start, ReadOnlySpan<int> goals, List<int> way)
    {
        way.Clear();
        Array.Fill(lengths, float.MaxValue);
        openSet.Clear();
        lengths[start] = 0;
        cameFrom[start] = -1;
        openSet.Enqueue(start, 0);
        while (openSet.TryDequeue(out var place, out _))
        {
            if (goals.Contains(place))
            {
                for (; place >= 0; place = cameFrom[place])
                    way.Add(place);
                way.Reverse();
                return true;
            }
            Visit(place);
        }
        return false;
    }

    protected void Reach(int place, int from, float more)
    {
        var length = lengths[from] + more;
        if (length >= lengths[place])
            return;
        lengths[place] = length;
        cameFrom[place] = from;
        openSet.Enqueue(place, length + LeastFrom(place));
    }
}
