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
        Things = [.. Furnishing.Make(streets, Houses, Kerbs, Places), .. Places.Select(place => Addresses.MarkerOf(place, Houses[place.House])), .. Houses.Where(house => house.Sign != "").Select(SignOf)];
    }

    static Thing SignOf(House house) => new($"Sign {house.Sign}", new Vector3(house.Place.X, Furnishing.KerbHeight, house.Place.Y), house.Turn);

    internal StreetPlan Streets { get; }

    internal List<House> Houses { get; }

    internal List<Place> Places { get; }

    internal KerbPlan Kerbs { get; }

    internal List<Thing> Things { get; }

    internal static CityPlan Make(int size) => new(StreetPlan.Make(size));
}
