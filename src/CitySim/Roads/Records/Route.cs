namespace CitySim.Roads.Records;

/// A line of public transport: paths in their order, the last one ends where the first begins.
public sealed record Route(int Id, string Name, RouteType Type, List<int> Paths, List<int> Stops, int MostVehicles = 3, float Spacing = 10);
