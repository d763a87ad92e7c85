/*
 * Builds the traffic network for two sizes and dumps it as text, one line for each element, into
 * files whose names carry the TAG variable and the size; it asserts nothing.
 */
using System.Text;
using City.Traffic;
namespace CityTests;
public class HashTests
{
    [Fact]
    public void Dump()
    {
        foreach (var size in new[] { 1024, 2048 })
        {
            var network = TrafficPlan.Make(size);
            var text = new StringBuilder();
            // The copy's waypoints are emptied because the list is written out in full behind it.
            foreach (var p in network.Paths) text.AppendLine($"{p with { Waypoints = [] }} {string.Join(' ', p.Waypoints)} {string.Join(' ', p.Crossings)}");
            foreach (var n in network.Nodes) text.AppendLine($"{n}");
            foreach (var n in network.PedestrianNodes) text.AppendLine($"{n} {string.Join(' ', n.Connections)}");
            foreach (var c in network.Crossroads) text.AppendLine($"{c.Id} {c.Position} {string.Join(' ', c.Nodes)} {string.Join(' ', c.LightGroups.SelectMany(g => g.Cycle))}");
            System.IO.File.WriteAllText($"/tmp/net{Environment.GetEnvironmentVariable("TAG")}.{size}", text.ToString());
        }
    }
}
