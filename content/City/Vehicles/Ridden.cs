namespace City.Vehicles;

/// The models that players can get into, or pull away, where they stand in the city.
static class Ridden
{
    internal static readonly HashSet<string> BesideCars = [.. TwoWheelers.All.Select(static bike => bike.Name), .. CraftTemplates.Names, Trailer.Prop.Name];

    internal static readonly HashSet<string> Names = [.. DrivenCar.All.Select(static car => car.Shape.Name), .. BesideCars];
}
