namespace CitySim.Roads.Records;

/// <summary>
/// A group of traffic nodes where roads meet; nodes along a plain road have one as well. Without light groups, priority decides who goes
/// first.
/// </summary>
public sealed record Crossroad(int Id, Vector3 Position, List<int> Nodes, List<LightGroup> LightGroups);
