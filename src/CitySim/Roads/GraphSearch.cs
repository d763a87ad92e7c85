namespace CitySim.Roads;

/// <summary>Finds the shortest way through a graph whose places are numbers (A* search). Its buffers are reused between searches.</summary>
public abstract class GraphSearch(int count)
{
    readonly float[] lengths = new float[count];
    readonly int[] cameFrom = new int[count];
    readonly PriorityQueue<int, float> openSet = new();

    /// <summary>Calls <see cref="Reach"/> for every place that can be reached directly from this one.</summary>
    protected abstract void Visit(int from);

    /// <summary>Returns the least distance in metres from this place to the goal. It must never be too large.</summary>
    protected abstract float LeastFrom(int place);

    /// <summary>Returns the place from which the search reached this one, or -1 for the start.</summary>
    protected int Before(int place) => cameFrom[place];

    /// <summary>Fills the list with the way from the start to the nearest goal. Returns false if there is none.</summary>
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

    /// <summary>Tells the search that <paramref name="place"/> is <paramref name="more"/> metres beyond <paramref name="from"/>.</summary>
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
