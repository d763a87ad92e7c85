namespace City;

/// The whole city before anything is drawn: streets first, all else follows from them.
sealed class CityPlan
{
    CityPlan(StreetPlan streets)
    {
        Streets = streets;
        Houses = Parcels.Fill(streets);
        Places = Addresses.Open(streets, Houses);
        Kerbs = KerbPlan.Make(streets);
        Kerbs.PutFrames(Places.Where(static place => place.Kind == PlaceKind.Garage).Select(static place => new Vector2(place.Door.X, place.Door.Z)));
        var (vehicles, things) = Split(Furnishing.Make(streets, Houses, Kerbs, Places));
        Vehicles = vehicles;
        Things = [.. things,
            .. Places.Select(place => Addresses.MarkerOf(place, Houses[place.House])),
            .. Houses.Where(house => house.Sign != "").SelectMany(house => ShopDisplay.Of(house).Prepend(SignOf(house)))];
    }

    /// What has a number and can be driven is a vehicle.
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

    /// The server says where they are. The tiles show them at their kerbs until then.
    internal List<Thing> Vehicles { get; }

    internal static CityPlan Make(int size) => new(StreetPlan.Make(size));
}
