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
        Things = [.. Furnishing.Make(streets, Houses, Kerbs, Places), .. Places.Select(place => Addresses.MarkerOf(place, Houses[place.House]))];
    }

    internal StreetPlan Streets { get; }

    internal List<House> Houses { get; }

    internal List<Place> Places { get; }

    internal KerbPlan Kerbs { get; }

    internal List<Thing> Things { get; }

    internal static CityPlan Make(int size) => new(StreetPlan.Make(size));
}
