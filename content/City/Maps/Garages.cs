using System.Globalization;
using System.Text;

namespace City.Maps;

/// <summary>
/// Writes the tables of the homes that players can buy, and of their garages. Garage 1 is public: it has two places at the kerb and no room
/// inside.
/// </summary>
public static class Garages
{
    /// <summary>Number of places of the public garage.</summary>
    const int SpotsOfFirst = 2;

    /// <summary>Distance in metres between a door and the player who comes out of it.</summary>
    const float BeforeDoor = 1.6f;

    /// <summary>Returns the rows of the table House. A home and its garage have the same number.</summary>
    public static string Houses(int size)
    {
        var plan = CityPlan.Make(size);
        var first = First(plan);
        var rows = new StringBuilder(
            "id,houseName,showHouseType,sort,garageId,subSceneId,placeTreasureNum,costPrice,thumbnail,houseDesc,coordinate,enterPosition,"
                + "exitPosition,exitObjRotation,plotId,openMode\n");
        rows.Append(CultureInfo.InvariantCulture, $"1,#环形广场,0,1,1,0,0 0 0,0,,,{At(first.Door)},{At(first.Door)},"
            + $"{At(first.Door)},0 0 0,0,Close\n");
        foreach (var (id, home, place) in Homes(plan))
            rows.Append(CultureInfo.InvariantCulture,
                $"{id},#{home.Name},1,{id},{(home.Spaces > 0 ? id : 0)},{home.Inside},{home.Finds.Small} {home.Finds.Middle} "
                    + $"{home.Finds.Large},{home.Price * 100L},UI/Homes/{home.Inside}.png,#{home.Name}_说明,{At(place.Door)},"
                    + $"{At(place.Door)},{At(Before(place))},0 {(place.Heading + 180) % 360:0.#} 0,{place.Id},Normal\n");
        return rows.ToString();
    }

    /// <summary>Returns the rows of the table PlotGroup: houses with homes for sale, numbered like their places on the map.</summary>
    public static string Plots(int size)
    {
        var rows = new StringBuilder("id,areaName,areaPic,price,areaDesc,mapLocation\n");
        foreach (var plot in Homes(CityPlan.Make(size)).GroupBy(static home => home.Place))
            rows.Append(CultureInfo.InvariantCulture,
                $"{plot.Key.Id},#{plot.Key.Name},UI/Homes/{plot.Max(static home => home.Home.Inside)}.png,"
                    + $"{plot.Min(static home => home.Home.Price)},#{plot.First().Home.Name}_说明,{plot.Key.Id}\n");
        return rows.ToString();
    }

    /// <summary>Returns the rows of the table Garage.</summary>
    public static string Rows(int size)
    {
        var plan = CityPlan.Make(size);
        var first = First(plan);
        var rows = new StringBuilder("id,spotList,garagePosition,garageRotation,enterObjectPosition,houseEnterPosition,houseEnterRotation,"
            + "worldEnterPosition,worldEnterRotation,goHouseObjectPosition,goWorldObjectPosition\n");
        rows.Append(CultureInfo.InvariantCulture, $"1,{List(1, SpotsOfFirst)},{At(first.Door)},0 {first.Heading:0.#} 0,,,,,,,\n");
        foreach (var (id, home, place) in Homes(plan).Where(static home => home.Home.Spaces > 0))
        {
            var (door, garage) = (Rooms.RoomRecipe.GarageDoor, Rooms.RoomRecipe.GarageIn(home.Inside));
            rows.Append(CultureInfo.InvariantCulture, $"{id},{List(FirstSpot(id), home.Spaces)},{At(place.Door)},0 {place.Heading:0.#} 0,")
                .Append(CultureInfo.InvariantCulture, $"{At(door)},{At(door + Vector3.UnitX * 0.3f)},0 90 0,{At(garage.Arrival)},0 0 0,"
                    + $"{At(garage.HomeDoor)},{At(garage.StreetDoor)}\n");
        }
        return rows.ToString();

        static string List(int from, int count) => string.Join('|', Enumerable.Range(from, count));
    }

    /// <summary>
    /// Returns the rows of the table GarageSpot: the places in the garages of homes, and those at the kerb that are nearest to the public
    /// garage.
    /// </summary>
    public static string Spots(int size)
    {
        var plan = CityPlan.Make(size);
        var rows = new StringBuilder("id,position,rotation\n");
        var door = new Vector2(First(plan).Door.X, First(plan).Door.Z);
        foreach (var (i, spot) in plan.Kerbs.Places.Where(static spot => spot.Use == KerbUse.Free)
            .OrderBy(spot => Vector2.Distance(spot.Place, door)).Take(SpotsOfFirst).Index())
            rows.Append(CultureInfo.InvariantCulture, $"{1 + i},{spot.Place.X:0.#} 0.2 {spot.Place.Y:0.#},0 "
                + $"{Thing.TurnTo(spot.Heading):0.#} 0\n");
        foreach (var (id, home, _) in Homes(plan).Where(static home => home.Home.Spaces > 0))
            foreach (var (i, place) in Rooms.RoomRecipe.GarageIn(home.Inside).Places.Take(home.Spaces).Index())
                rows.Append(CultureInfo.InvariantCulture, $"{FirstSpot(id) + i},{At(place)},0 0 0\n");
        return rows.ToString();
    }

    /// <summary>
    /// Returns the rows of the table Teleport: a position before the door of each place on the map, looking at it. No tree or post hides
    /// the player there. Rows are numbered like the places.
    /// </summary>
    public static string Teleports(int size)
    {
        var rows = new StringBuilder("id,position,rotation\n");
        var city = CityPlan.Make(size);
        var spots = new Spots(size);
        foreach (var place in city.Places)
            rows.Append(CultureInfo.InvariantCulture, $"{place.Id},{At(Arrival(place, spots))},0 {place.Heading % 360:0.#} 0\n");
        // Rows 201 and 202 are the entrances of loot runs and races.
        var (store, race) = CityMap.EntrancePlaces(city);
        rows.Append(CultureInfo.InvariantCulture, $"201,{At(store)},0 0 0\n202,{At(race)},0 0 0\n");
        return rows.ToString();
    }

    static int FirstSpot(int home) => home * 10;

    static IEnumerable<(int Id, HomePlan Home, Place Place)> Homes(CityPlan plan) =>
        HomePlan.All.Select((home, i) => (i + 2, home, plan.Places.First(place => place.Name == home.Place)));

    static Vector3 Before(Place place) =>
        place.Door + Vector3.Transform(-Vector3.UnitZ * BeforeDoor, Angles.ToRotation(new Vector3(0, place.Heading, 0)))
            + Vector3.UnitY * 0.05f;

    /// <summary>Returns a position before the door, or a few steps aside, with nothing between the player and the camera.</summary>
    static Vector3 Arrival(Place place, Spots spots)
    {
        const float toCamera = 4.5f, clear = 0.7f;
        var turn = Angles.ToRotation(new Vector3(0, place.Heading, 0));
        return new[] { 0, 0.7f, -0.7f, 1.4f, -1.4f, 2.1f, -2.1f }
            .Select(aside => Before(place) + Vector3.Transform(Vector3.UnitX * aside, turn))
            .First(from => spots.IsClear(from, from - Vector3.Transform(Vector3.UnitZ * toCamera, turn), clear));
    }

    static Place First(CityPlan plan) => plan.Places.First(static place => place.Kind == PlaceKind.Garage);

    static string At(Vector3 place) => FormattableString.Invariant($"{place.X:0.#} {place.Y:0.##} {place.Z:0.#}");
}
