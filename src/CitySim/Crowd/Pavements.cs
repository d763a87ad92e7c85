using CitySim.Roads;
using CitySim.Roads.Records;

namespace CitySim.Crowd;

/// The ways of those on foot, with who stays where.
public sealed class Pavements(PedestrianGraph graph, PathGraph roads)
{
    /// People keep to the right of the middle of their way, so those who come towards them pass.
    const float LeastAside = 0.25f, MostAside = 1.1f;

    /// Tries for another place that is neither full nor the one from which somebody comes.
    const int MostTries = 10;

    readonly int[] taken = new int[graph.Count];

    /// Nobody can get into a car before one stands there.
    readonly bool[] isClosed = Closed(graph.Count, roads);

    public PedestrianGraph Graph => graph;

    public PathGraph Roads => roads;

    public bool IsFree(int node) => !isClosed[node] && (graph[node].Capacity < 0 || taken[node] < graph[node].Capacity);

    /// Nobody goes to a closed place any more. Who is there already leaves when his time is up.
    public void Open(int node, bool isOpen) => isClosed[node] = !isOpen;

    public bool TryEnter(int node)
    {
        if (!IsFree(node))
            return false;
        taken[node]++;
        return true;
    }

    public void Leave(int node) => taken[node]--;

    /// For whoever is torn away from what he did.
    internal void LeavePlace(in StateComponent state, in DestinationComponent destination)
    {
        if (state.Stays)
            Leave(destination.DestinationNode);
    }

    static bool[] Closed(int count, PathGraph roads)
    {
        var isClosed = new bool[count];
        foreach (ref readonly var place in roads.Places)
            if (place.PedestrianNode >= 0)
                isClosed[place.PedestrianNode] = true;
        return isClosed;
    }

    /// The next place from here, by weight. Who finds none turns back.
    public int ChooseNext(int node, int previous, Random random)
    {
        var connected = graph.GetConnected(node);
        var sum = 0f;
        foreach (var next in connected)
            sum += graph[next].Weight;
        for (var i = 0; i < MostTries && connected.Length > 1; i++)
        {
            var drawn = random.NextSingle() * sum;
            var chosen = 0;
            while (chosen < connected.Length - 1 && (drawn -= graph[connected[chosen]].Weight) >= 0)
                chosen++;
            var next = connected[chosen];
            if (next != previous && IsFree(next) && !IsSameStop(next, previous))
                return next;
        }
        return previous >= 0 ? previous : connected.Length > 0 ? connected[0] : node;
    }

    /// Who has waited there for long enough doesn't do so again a step farther.
    bool IsSameStop(int next, int previous) => previous >= 0 && graph[previous].Type == PedestrianNodeType.PublicStop
        && graph[next].TrafficNode == graph[previous].TrafficNode;

    /// The next place for somebody who just goes on: nowhere to stay, and over a road only when he may.
    internal int ChooseAhead(int node, int previous, Vector3 way, Func<int, int, bool> isOpen)
    {
        var (best, found) = (float.NegativeInfinity, previous);
        foreach (var next in graph.GetConnected(node))
            if (next != previous && graph[next].IsOnTheWay && isOpen(node, next)
                && Vector3.Dot(Vector3.Normalize(graph[next].Position - graph[node].Position), way) is var ahead && ahead > best)
                (best, found) = (ahead, next);
        return found;
    }

    /// A point at the node for somebody who comes from another one.
    public Vector3 PointAt(int node, int from, Random random)
    {
        ref readonly var place = ref graph[node];
        if (place.Type == PedestrianNodeType.Sit)
            return place.Position + place.Ahead * SeatedPose.BeforeSeat;
        if (place.Shape != NodeShape.Circle)
            return place.DrawPoint(random);
        var way = place.Position - graph[from].Position;
        var length = MathF.Sqrt(way.X * way.X + way.Z * way.Z);
        if (place.Width <= 0 || length < 0.01f)
            return place.Position;
        var aside = float.Lerp(MathF.Min(place.Width, LeastAside), MathF.Min(place.Width, MostAside), random.NextSingle());
        return place.Position + new Vector3(way.Z, 0, -way.X) * (aside / length);
    }
}
