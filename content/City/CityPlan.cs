namespace City;

/// The whole city before anything is drawn: streets first, all else follows from them.
sealed class CityPlan
{
    CityPlan(StreetPlan streets)
    {
        Streets = streets;
        Houses = Parcels.Fill(streets);
        Kerbs = KerbPlan.Make(streets);
        Things = Furnishing.Make(streets, Houses, Kerbs);
    }

    internal StreetPlan Streets { get; }

    internal List<House> Houses { get; }

    internal KerbPlan Kerbs { get; }

    internal List<Thing> Things { get; }

    internal static CityPlan Make(int size) => new(StreetPlan.Make(size));
}
