namespace City;

/// <summary>
/// The plan of the whole city: streets, houses, places and things. All recipes that draw or furnish the city start from it.
/// </summary>
sealed class CityPlan
{
    CityPlan(StreetPlan streets)
    {
        Streets = streets;
        Houses = Parcels.Fill(streets);
        Places = Addresses.Open(streets, Houses);
        Kerbs = KerbPlan.Make(streets);
        Kerbs.PutFrames(Places.Where(static place => place.Kind == PlaceKind.Garage)
            .Select(static place => new Vector2(place.Door.X, place.Door.Z)));
        var (vehicles, things) = Split(Furnishing.Make(streets, Houses, Kerbs, Places));
        Vehicles = vehicles;
        Things = [.. things,
            .. Places.Select(place => Addresses.MarkerOf(place, Houses[place.House])),
            .. Houses.Where(house => house.Sign != "").SelectMany(house => ShopDisplay.Of(house).Prepend(SignOf(house)))];
    }

    /// <summary>Splits the things into vehicles that players can drive, which have a number and a drivable model, and all others.</summary>
    static (List<Thing> Vehicles, List<Thing> Things) Split(List<Thing> things)
    {
        var driven = Ridden.Names;
        var ways = things.ToLookup(thing => thing.Number > 0 && driven.Contains(thing.Model));
        return ([.. ways[true]], [.. ways[false]]);
    }

    static Thing SignOf(House house) =>
        new($"Sign {house.Sign}", new Vector3(house.Place.X, Furnishing.KerbHeight, house.Place.Y), house.Turn);

    internal StreetPlan Streets { get; }

    internal List<House> Houses { get; }

    internal List<Place> Places { get; }

    internal KerbPlan Kerbs { get; }

    internal List<Thing> Things { get; }

    /// <summary>Vehicles that players can drive. The server places them; the tiles only show them from afar.</summary>
    internal List<Thing> Vehicles { get; }

    internal static CityPlan Make(int size) => new(StreetPlan.Make(size));
}
