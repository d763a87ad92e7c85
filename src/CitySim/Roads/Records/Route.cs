namespace CitySim.Roads.Records;

/// A line of public transport: paths in their order, the last one ends where the first begins. Without the name of a kind of vehicle it takes the
/// first bus or tram.
public sealed record Route(int Id, string Name, RouteType Type, List<int> Paths, List<int> Stops, int MostVehicles = 3, float Spacing = 10, string Vehicle = "");
