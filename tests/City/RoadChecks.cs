using System.Numerics;
using CitySim.Roads;
using CitySim.Roads.Records;

namespace CityTests;

/// <summary>Checks that hold for the streets of any place.</summary>
static class RoadChecks
{
    /// <summary>Asserts that each lane can be followed for the given number of metres, and that each path ends on a lane.</summary>
    internal static void CheckLanes(RoadNetwork network, float metres)
    {
        var nodes = network.Nodes.ToDictionary(node => node.Id);
        var paths = network.Paths.ToDictionary(path => path.Id);
        var onwards = network.Paths.Where(path => !path.IsRail).ToLookup(path => (path.SourceNode, path.SourceSide, path.SourceLane));
        var random = new Random(1);
        foreach (var node in network.Nodes)
            foreach (var side in Enum.GetValues<LaneSide>())
                for (var lane = 0; lane < node.LanesOn(side); lane++)
                {
                    var at = (node.Id, side, lane);
                    // No car starts where cars disappear.
                    if (node.Type == TrafficNodeType.DestroyVehicle && side == LaneSide.Right)
                        continue;
                    var driven = 0f;
                    while (driven < metres)
                    {
                        var ways = onwards[at].ToArray();
                        Assert.True(ways.Length > 0, $"Lane {at} has no next path. The start was {node}.");
                        var path = ways[random.Next(ways.Length)];
                        driven += path.Length;
                        // A car that joins another path follows it to its end.
                        var last = path.TargetPath == 0 ? path : paths[path.TargetPath];
                        var (target, arrives) = last.ArrivalAt(nodes);
                        Assert.InRange(last.TargetLane, 0, target.LanesOn(arrives) - 1);
                        Assert.True(Vector3.Distance(last.Waypoints[^1].Position, target.LanePoint(arrives, last.TargetLane)) < 0.1f,
                            $"{last} doesn't end on its lane.");
                        if (target.Type == TrafficNodeType.DestroyVehicle)
                            break;
                        at = (target.Id, arrives, last.TargetLane);
                    }
                }
    }

    /// <summary>Asserts that all pavements are connected.</summary>
    internal static void CheckPavements(RoadNetwork network)
    {
        var nodes = network.PedestrianNodes.ToDictionary(node => node.Id);
        var reached = new HashSet<int> { nodes.Keys.First() };
        var open = new Queue<int>(reached);
        while (open.TryDequeue(out var at))
            foreach (var next in nodes[at].Connections.Where(reached.Add))
                open.Enqueue(next);
        Assert.Equal(nodes.Count, reached.Count);
        // Behind each crosswalk the way goes on. Ways only end where people stay, so that nobody walks through them.
        Assert.All(nodes.Values, static node => Assert.True(
            node.Connections.Count > 1 == (node.Type == PedestrianNodeType.Default), $"{node} is a dead end, or mustn't lead on."));
    }
}
