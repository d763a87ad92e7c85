using CitySim.Roads;

namespace CitySim.Crowd;

/// The ways of those on foot, with who stays where.
public sealed class Pavements(PedestrianGraph graph, PathGraph roads)
{
    /// People keep to the right of the middle of their way, so those who come towards them pass.
    const float LeastAside = 0.25f, MostAside = 1.2f;

    /// Tries for another place that is neither full nor the one from which somebody comes.
    const int MostTries = 10;

    readonly int[] taken = new int[graph.Count];

    public PedestrianGraph Graph => graph;

    public PathGraph Roads => roads;

    public bool TryEnter(int node)
    {
        if (graph[node].Capacity >= 0 && taken[node] >= graph[node].Capacity)
            return false;
        taken[node]++;
        return true;
    }

    public void Leave(int node) => taken[node]--;

    /// For whoever is torn away from what he did.
    internal void LeavePlace(in StateComponent state, in DestinationComponent destination)
    {
        if (state.ActionState is ActionState.Sitting or ActionState.Idle)
            Leave(destination.DestinationNode);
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
            if (next != previous && (graph[next].Capacity < 0 || taken[next] < graph[next].Capacity))
                return next;
        }
        return previous >= 0 ? previous : connected[0];
    }

    /// A point at the node for somebody who comes from another one.
    public Vector3 PointAt(int node, int from, Random random)
    {
        ref readonly var place = ref graph[node];
        var way = place.Position - graph[from].Position;
        var length = MathF.Sqrt(way.X * way.X + way.Z * way.Z);
        if (place.Width <= 0 || length < 0.01f)
            return place.Position;
        var aside = float.Lerp(LeastAside, MathF.Min(place.Width, MostAside), random.NextSingle());
        return place.Position + new Vector3(way.Z, 0, -way.X) * (aside / length);
    }
}
