namespace City.Vehicles;

/// <summary>Names of the models in the city that players can drive, ride or tow.</summary>
static class Ridden
{
    internal static readonly HashSet<string> BesideCars = [.. TwoWheelers.All.Select(static bike => bike.Name), .. CraftTemplates.Names,
        Trailer.Prop.Name];

    internal static readonly HashSet<string> Names = [.. DrivenCar.All.Select(static car => car.Shape.Name), .. BesideCars];
}
