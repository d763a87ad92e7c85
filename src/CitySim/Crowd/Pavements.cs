using CitySim.Roads;
using CitySim.Roads.Records;
using CitySim.Traffic;

namespace CitySim.Crowd;

/// <summary>The pavement graph with the number of people who stay at each node.</summary>
public sealed class Pavements(PedestrianGraph graph, RoadMap roads)
{
    /// <summary>Least distance in metres at which people keep to the right of the middle of their way.</summary>
    const float LeastAside = 0.25f;

    /// <summary>Greatest distance in metres at which people keep to the right of the middle of their way.</summary>
    const float MostAside = 1.1f;

    /// <summary>Number of random attempts to find a next node that isn't full and doesn't lead back.</summary>
    const int MostTries = 10;

    readonly int[] taken = new int[graph.Count];

    /// <summary>For each node, whether it is closed. Parking nodes are closed until a car waits there.</summary>
    readonly bool[] isClosed = Closed(graph.Count, roads.Graph);

    public PedestrianGraph Graph => graph;

    public PathGraph Roads => roads.Graph;

    public bool IsFree(int node) => !isClosed[node] && (graph[node].Capacity < 0 || taken[node] < graph[node].Capacity);

    /// <summary>Opens or closes a node. People who already stay there leave at their usual time.</summary>
    public void Open(int node, bool isOpen) => isClosed[node] = !isOpen;

    public bool TryEnter(int node)
    {
        if (!IsFree(node))
            return false;
        taken[node]++;
        return true;
    }

    public void Leave(int node) => taken[node]--;

    /// <summary>Frees the place of a person who is interrupted while staying there, or the car that the person was getting into.</summary>
    internal void LeavePlace(in StateComponent state, in DestinationComponent destination)
    {
        if (state.Stays)
            Leave(destination.DestinationNode);
        else if (state.ActionState == ActionState.Driving)
            roads.Parking.GiveBack(destination.DestinationNode);
    }

    static bool[] Closed(int count, PathGraph roads)
    {
        var isClosed = new bool[count];
        foreach (ref readonly var place in roads.Places)
            if (place.PedestrianNode >= 0)
                isClosed[place.PedestrianNode] = true;
        return isClosed;
    }

    /// <summary>Returns a random next node by weight, or the previous one if all others are full.</summary>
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

    /// <summary>Returns whether both nodes belong to the same stop, where the person has already waited.</summary>
    bool IsSameStop(int next, int previous) => previous >= 0 && graph[previous].Type == PedestrianNodeType.PublicStop
        && graph[next].TrafficNode == graph[previous].TrafficNode;

    /// <summary>
    /// Returns the next node straight ahead for a person who only walks on, considering only those for which <paramref name="isOpen"/>
    /// returns true.
    /// </summary>
    internal int ChooseAhead(int node, int previous, Vector3 way, Func<int, int, bool> isOpen)
    {
        var (best, found) = (float.NegativeInfinity, previous);
        foreach (var next in graph.GetConnected(node))
            if (next != previous && graph[next].IsOnTheWay && isOpen(node, next)
                && Vector3.Dot(Vector3.Normalize(graph[next].Position - graph[node].Position), way) is var ahead && ahead > best)
                (best, found) = (ahead, next);
        return found;
    }

    /// <summary>Returns the point at a node for a person who comes from another node.</summary>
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
