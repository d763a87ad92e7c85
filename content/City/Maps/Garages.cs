using System.Globalization;

namespace City.Maps;

/// Where players keep their vehicles. The first garage is everybody's: two places, and no room behind its door.
public static class Garages
{
    const int SpotsOfFirst = 2;

    /// Rows of the table House.
    public static string Houses(int size)
    {
        var first = First(CityPlan.Make(size));
        return "id,houseName,showHouseType,sort,garageId,coordinate,enterPosition,exitPosition\n"
            + FormattableString.Invariant($"1,#环形广场,0,1,1,{At(first.Door)},{At(first.Door)},{At(first.Door)}\n");
    }

    /// Rows of the table Garage.
    public static string Rows(int size)
    {
        var first = First(CityPlan.Make(size));
        return FormattableString.Invariant(
            $"id,spotList,garagePosition,garageRotation\n1,{string.Join('|', Enumerable.Range(1, SpotsOfFirst))},{At(first.Door)},0 {first.Heading:0.#} 0\n");
    }

    /// Rows of the table GarageSpot: the free places at the kerb that are nearest to the door.
    public static string Spots(int size)
    {
        var plan = CityPlan.Make(size);
        var door = new Vector2(First(plan).Door.X, First(plan).Door.Z);
        var rows = new System.Text.StringBuilder("id,position,rotation\n");
        foreach (var (i, place) in plan.Kerbs.Places.Where(static place => place.Use == KerbUse.Free)
            .OrderBy(place => Vector2.Distance(place.Place, door)).Take(SpotsOfFirst).Index())
            rows.Append(CultureInfo.InvariantCulture, $"{i + 1},{place.Place.X:0.#} 0.2 {place.Place.Y:0.#},0 {Thing.TurnTo(place.Heading):0.#} 0\n");
        return rows.ToString();
    }

    static Place First(CityPlan plan) => plan.Places.First(static place => place.Kind == PlaceKind.Garage);

    static string At(Vector3 place) => FormattableString.Invariant($"{place.X:0.#} {place.Y:0.##} {place.Z:0.#}");
}
