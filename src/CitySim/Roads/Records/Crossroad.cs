namespace CitySim.Roads.Records;

/// Every traffic node belongs to one, also those along plain roads. Without groups of lights, everybody goes by priority.
public sealed record Crossroad(int Id, Vector3 Position, List<int> Nodes, List<LightGroup> LightGroups);
