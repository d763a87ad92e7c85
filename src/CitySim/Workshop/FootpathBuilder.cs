/*
 * Adds the nodes of a hand-drawn footpath to the network, chains them and joins both ends to what
 * is already there. Join prefers a near node and otherwise splits the nearest connection, measured
 * by DistanceTo. FieldBuilder runs this after junctions and roads, whose pavement nodes must exist
 * by then; a later footpath can also join an earlier one.
 */
using CitySim.Roads;
using CitySim.Roads.Records;

namespace CitySim.Workshop;

/// <summary>Connects a footpath to the pavements near its ends: to a node, or to the middle of a connection if no node is near.</summary>
sealed class FootpathBuilder(RoadNetwork network, List<FieldFault> faults)
{
    /// <summary>Greatest distance in metres from an end to the node or connection that it joins.</summary>
    const float Reach = 6;

    internal void Build(Footpath path)
    {
        // The negated comparison also rejects a width of NaN, and the length of a point isn't
        // finite if one of its coordinates isn't.
        if (path.Points.Count < 2 || !(path.Width > 0) || path.Points.Exists(static point => !float.IsFinite(point.Length())))
        {
            faults.Add(new FieldFault(-1, path.Points.FirstOrDefault(), "A footpath needs a width and two points or more."));
            return;
        }
        // Must be collected before the path's own nodes are added, or each end would find itself
        // at distance 0.
        PedestrianNode[] known = [.. network.PedestrianNodes.Where(static node => node.Type == PedestrianNodeType.Default)];
        PedestrianNode[] own = [.. path.Points.Select(point =>
            new PedestrianNode(network.NewId(), point, PedestrianNodeType.Default, Width: path.Width))];
        network.PedestrianNodes.AddRange(own);
        for (var i = 1; i < own.Length; i++)
            JunctionBuilder.Connect(own[i - 1], own[i]);
        foreach (var end in new[] { own[0], own[^1] })
            if (!Join(end, known))
                faults.Add(new FieldFault(-1, end.Position, "A footpath ends here."));
    }

    static bool Join(PedestrianNode end, PedestrianNode[] known)
    {
        if (known.Where(node => Vector3.Distance(node.Position, end.Position) < Reach)
            .MinBy(node => Vector3.Distance(node.Position, end.Position)) is { } near)
        {
            JunctionBuilder.Connect(end, near);
            return true;
        }
        var byId = known.ToDictionary(static node => node.Id);
        // Taking only higher ids lists a connection that both nodes hold just once.
        var (from, to) = known.SelectMany(node => node.Connections.Where(next => next > node.Id && byId.ContainsKey(next))
            .Select(next => (node, byId[next])))
            .Where(pair => DistanceTo(end.Position, pair) < Reach).OrderBy(pair => DistanceTo(end.Position, pair)).FirstOrDefault();
        if (from == null)
            return false;
        // The direct connection is removed on both sides, so that the way between the two nodes
        // now leads through the end.
        from.Connections.Remove(to.Id);
        to.Connections.Remove(from.Id);
        JunctionBuilder.Connect(from, end);
        JunctionBuilder.Connect(end, to);
        return true;
    }

    static float DistanceTo(Vector3 place, (PedestrianNode From, PedestrianNode To) pair)
    {
        var (from, way) = (pair.From.Position, pair.To.Position - pair.From.Position);
        // Share of the way at which the nearest point lies: from x = 0 to 10, a place at x = 4
        // gives 40 / 100, and one at x = 12 is clamped to 1. The lower bound avoids dividing by
        // zero if both nodes coincide.
        var share = Math.Clamp(Vector3.Dot(place - from, way) / Math.Max(way.LengthSquared(), 1e-6f), 0, 1);
        return Vector3.Distance(place, from + way * share);
    }
}
