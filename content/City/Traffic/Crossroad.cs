namespace City.Traffic;

/// Every traffic node belongs to one, also those along plain roads.
sealed record Crossroad(int Id, Vector3 Position, bool HasLights, List<int> Nodes, List<LightGroup> LightGroups);
