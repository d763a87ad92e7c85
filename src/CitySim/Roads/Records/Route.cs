namespace CitySim.Roads.Records;

/// <summary>A line of public transport. Its paths form a loop. If no vehicle is named, the first kind of bus or tram is used.</summary>
public sealed record Route(
    int Id, string Name, RouteType Type, List<int> Paths, List<int> Stops, int MostVehicles = 3, float Spacing = 10, string Vehicle = "");
