namespace City.Traffic;

/// Lights that always show the same. All groups of a crossroad have cycles of the same length.
sealed record LightGroup(int Index, List<LightPhase> Cycle, List<int> Nodes, List<Vector3> Lamps);
