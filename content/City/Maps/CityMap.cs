using System.Globalization;
using System.Text.Json;

namespace City.Maps;

/// <summary>
/// Writes the tables of the city map and of the places on it. On the map's picture, low z is at the top and high x at the left.
/// </summary>
public static class CityMap
{
    /// <summary>Metres in each unit of the map.</summary>
    const float Scale = 0.8f;

    /// <summary>Row of the table MapIcon for areas such as parks, which have a name on the map but no icon.</summary>
    const int AreaIcon = 16;

    /// <summary>Row of the table MapIcon for airfields.</summary>
    const int AirfieldIcon = 20;

    const string Airfield = "城市机场";

    /// <summary>Row of the table MapIcon for a home that is for sale.</summary>
    const int HomeIcon = 15;

    /// <summary>Number of the scene in which races take place: a copy of the city.</summary>
    const int RaceCity = 10;

    /// <summary>Number of the scene in which players wait for a race: a copy of the city.</summary>
    const int Hall = 11;

    /// <summary>Returns the rows of the table SceneInfo.</summary>
    public static string Scenes(int size) =>
        "id,sceneName,designPrefabName,isMainScene,groundFile,xLeft,xRight,yBottom,yTop\n"
        + $"1,City,City_Design,true,City_Ground,{-size / 2},{size / 2},{-size / 2},{size / 2}\n"
        + "2,Room,,false,,-4,4,-3,3\n3,Flat,,false,,-4,4,-3,3\n4,Villa,,false,,-4,4,-3,3\n9,Store,,false,,-18,210,-13,13\n"
        + string.Concat(new[] { RaceCity, Hall }.Select(scene =>
            $"{scene},City,City_Design,true,City_Ground,{-size / 2},{size / 2},{-size / 2},{size / 2}\n"));

    /// <summary>Returns the rows of the table MapUI.</summary>
    public static string Sheet(int size) => "id,icon,width,height,scale,worldPos\n"
        + string.Concat(new[] { 1, RaceCity, Hall }.Select(scene =>
            FormattableString.Invariant($"{scene},UI/Map/City.png,{size / Scale},{size / Scale},{Scale},{size / 2} 0 {-size / 2}\n")))
        + string.Concat(Enumerable.Range(2, 3).Select(Rooms.RoomRecipe.MapRow)) + Store.StoreRecipe.MapRow(9);

    /// <summary>
    /// Returns the rows of the table StaticLocation. Icons have the numbers of the kinds of places. Players who come out of a door look
    /// along the street at an angle, so that the camera behind them has room.
    /// </summary>
    public static string Places(int size)
    {
        var rows = new System.Text.StringBuilder("id,name,position,rotation,icon,sceneId,sortOrder\n");
        var city = CityPlan.Make(size);
        foreach (var place in city.Places)
            rows.Append(CultureInfo.InvariantCulture,
                $"{place.Id},#{place.Name},{place.Door.X:0.#} {place.Door.Y:0.#} {place.Door.Z:0.#},0 {(place.Heading + 135) % 360:0.#} 0,"
                    + $"{(place.Kind == PlaceKind.Home ? HomeIcon : (int)place.Kind + 1)},1,{(int)place.Kind}\n");
        var id = Math.Max(100, city.Places.Max(static place => place.Id));
        foreach (var (name, place) in Areas(city.Streets))
            rows.Append(CultureInfo.InvariantCulture,
                $"{++id},#{name},{place.X:0.#} 0.1 {place.Y:0.#},0 0 0,{(name == Airfield ? AirfieldIcon : AreaIcon)},1,0\n");
        return rows.ToString();
    }

    /// <summary>
    /// Returns the rows of the table ShopLegend, one for each place that isn't a home: its purpose and the nearest named area.
    /// </summary>
    public static string Cards(int size)
    {
        var rows = new System.Text.StringBuilder("id,name,detail,location,icon,teleport\n");
        var city = CityPlan.Make(size);
        var areas = Areas(city.Streets).ToArray();
        foreach (var place in city.Places.Where(static place => place.Kind != PlaceKind.Home))
        {
            var (area, _) = areas.MinBy(area => Vector2.Distance(area.Place, new Vector2(place.Door.X, place.Door.Z)));
            rows.Append(CultureInfo.InvariantCulture,
                $"{place.Id},#{place.Name},#Card_{place.Kind},#{area},UI/Places/{city.Houses[place.House].Sign}.jpg,{place.Id}\n");
        }
        return rows.ToString();
    }

    /// <summary>Returns the areas that have a name but no door, such as parks and airfields.</summary>
    internal static IEnumerable<(string Name, Vector2 Place)> Areas(StreetPlan plan)
    {
        var bridge = Landscape.BridgePlace(plan);
        yield return ("珊瑚大桥", new Vector2(bridge.X, bridge.Z - 60));
        yield return ("滨海步道", new Vector2(-plan.Size * 0.2f, plan.Shore + Landscape.PromenadeWidth / 2));
        yield return ("旧货场", new Vector2(Yard.At(plan, 0, 0).X, Yard.At(plan, 0, 0).Z));
        foreach (var (use, name) in new[]
            { (BlockUse.Park, "椴树公园"), (BlockUse.Plaza, "环形广场"), (BlockUse.Landing, Airfield) })
            foreach (var block in plan.Blocks.Where(block => block.Use == use))
                yield return (name, block.Middle);
    }

    /// <summary>Returns the row of the table SpawnPoints.</summary>
    public static string Arrival(int size)
    {
        var (place, along) = ArrivalPlace(StreetPlan.Make(size));
        return "id,sceneId,position,rotation\n"
            + FormattableString.Invariant($"1,1,{place.X:0.#} 0.4 {place.Y:0.#},0 {Thing.TurnTo(along):0.#} 0\n");
    }

    /// <summary>
    /// Returns the place where new players arrive, on the pavement of a street that leads north, and the direction of the row in which they
    /// stand.
    /// </summary>
    internal static (Vector2 Place, Vector2 Along) ArrivalPlace(StreetPlan streets)
    {
        const float fromKerb = 2.4f, fromCorner = 31.5f;
        var road = streets.Roads.Where(static road => !road.IsAvenue && road.Points.Length == 2 && road.Start.Direction.Y > 0.9f)
            .MinBy(static road => Vector2.Distance((road.Points[0] + road.Points[1]) / 2, new Vector2(-165, -205)))!;
        var along = road.Start.Direction;
        return (road.Points[0] + along * fromCorner - new Vector2(along.Y, -along.X) * (road.HalfWidth + fromKerb), along);
    }

    /// <summary>
    /// Returns the rows of the table RespawnPoints: five places before each hospital. Players look along the pavement, so that the camera
    /// behind them has room.
    /// </summary>
    public static string RebirthPlaces(int size)
    {
        const int most = 5;
        const float room = 1.2f, before = 0.7f;
        var rows = new System.Text.StringBuilder("id,sceneId,position,rotation\n");
        var id = 0;
        foreach (var hospital in CityPlan.Make(size).Places.Where(static place => place.Kind == PlaceKind.Hospital))
            for (var i = 0; i < most; i++)
            {
                var place = hospital.Door + Vector3.Transform(new Vector3((i - most / 2) * room, 0, -before),
                    Angles.ToRotation(new Vector3(0, hospital.Heading, 0)));
                rows.Append(CultureInfo.InvariantCulture,
                    $"{++id},1,{place.X:0.#} {place.Y + 0.05f:0.##} {place.Z:0.#},0 {hospital.Heading + 90:0.#} 0\n");
            }
        return rows.ToString();
    }

    /// <summary>
    /// Returns the rows of the table DungeonEntrance. Loot runs start at the department store, the widest house with a shop near the place
    /// of arrival; races start beside the car dealer's door.
    /// </summary>
    public static string Entrances(int size)
    {
        var (store, race) = EntrancePlaces(CityPlan.Make(size));
        return "id,position,easy,medium,hard,gameType,gameTitle,legendIcon,listIcon,newUserIsOpen\n" + FormattableString.Invariant(
            $"1,{store.X:0.#} {store.Y:0.##} {store.Z:0.#},1,2,3,#摸金行动,#海港百货,UI/Signs/bag.sign,UI/Pictures/Store.png,true\n")
            + FormattableString.Invariant($"2,{race.X:0.#} {race.Y:0.##} {race.Z:0.#},11,12,13,")
            + "#街头赛车,#街头赛车,UI/Signs/car.sign,UI/Pictures/Avenue_Night.jpg,true\n";
    }

    internal static (Vector3 Store, Vector3 Race) EntrancePlaces(CityPlan city)
    {
        const float near = 130;
        var (arrival, _) = ArrivalPlace(city.Streets);
        var store = city.Houses.Where(house => house.Design is { IsShop: true, HasRoom: false }
            && Vector2.Distance(house.Place, arrival) < near)
            .MaxBy(static house => house.Design.Width * 100 + house.Design.Floors)!;
        var door = store.Door + store.Facing * 0.9f;
        var dealer = city.Places.First(static place => place.Name == "汽车大厅");
        return (new Vector3(door.X, Furnishing.KerbHeight, door.Y),
            dealer.Door + Vector3.Transform(new Vector3(6, 0, 0.4f), Angles.ToRotation(new Vector3(0, dealer.Heading + 180, 0))));
    }

    /// <summary>
    /// Writes the street network in which the game searches for routes: places, and for each stretch the indices of the two places that it
    /// joins.
    /// </summary>
    internal static void AddStreets(IOutput output, StreetPlan plan)
    {
        var places = plan.Junctions.Select(static junction => junction.Place).ToList();
        var numbers = plan.Junctions.Select(static (junction, number) => (junction, number))
            .ToDictionary(static pair => pair.junction, static pair => pair.number);
        var stretches = new List<int>();
        foreach (var road in plan.Roads)
        {
            var last = numbers[road.Start.Junction];
            foreach (var bend in road.Points.AsSpan(1, road.Points.Length - 2))
            {
                stretches.AddRange([last, places.Count]);
                last = places.Count;
                places.Add(bend);
            }
            stretches.AddRange([last, numbers[road.End.Junction]]);
        }
        var paths = new List<int>();
        foreach (var park in plan.Blocks.Where(static block => ParkPaths.Of(block).Any()))
        {
            var middle = places.Count;
            places.Add(park.Middle);
            foreach (var (edge, _) in ParkPaths.Of(park))
            {
                var gate = places.Count;
                places.Add(edge);
                paths.AddRange([middle, gate, gate, Split(edge)]);
            }
        }
        var runways = new List<int>();
        foreach (var end in plan.Blocks.Where(static block => block.Use == BlockUse.Landing).SelectMany(Props.Airfield.RunwayOf))
        {
            runways.Add(places.Count);
            places.Add(end);
        }
        var coordinates = places.Select(static place => new[] { MathF.Round(place.X, 1), MathF.Round(place.Y, 1) });
        output.AddText("UI/Map/City.asset", JsonSerializer.Serialize(new Dictionary<string, object>
        {
            ["$type"] = "Veyra.Play.Map.StreetNet", ["Places"] = coordinates, ["Stretches"] = stretches, ["Paths"] = paths,
            ["Runways"] = runways,
        }), "data");

        // Adds the point of the nearest street beside the given place, and returns its index.
        int Split(Vector2 beside)
        {
            var nearest = Enumerable.Range(0, stretches.Count / 2).MinBy(i =>
                Polygon.DistanceTo(places[stretches[2 * i]], places[stretches[2 * i + 1]], beside)) * 2;
            var (from, to) = (places[stretches[nearest]], places[stretches[nearest + 1]]);
            var share = Math.Clamp(Vector2.Dot(beside - from, to - from) / (to - from).LengthSquared(), 0, 1);
            var number = places.Count;
            places.Add(Vector2.Lerp(from, to, share));
            stretches.AddRange([number, stretches[nearest + 1]]);
            stretches[nearest + 1] = number;
            return number;
        }
    }
}
