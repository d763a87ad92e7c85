namespace City.Maps;

/// <summary>Finds a position before each place that the map names, and one for a car at a free kerb nearby.</summary>
public sealed class Spots
{
    const float BeforeDoor = 2.4f, ToKerb = 6;

    /// <summary>Distance in metres from the kerb at which somebody who stands on the pavement is out of the way of cars.</summary>
    const float BesideRoad = 0.4f;

    static readonly HashSet<string> posts = [.. Tree.Street.Select(static tree => tree.Name), "Lamp", "TrafficLight", "WalkLight"];

    readonly Dictionary<string, (Vector3 Place, float Turn)> spots = [], kerbs = [];

    /// <summary>All trees and posts of the streets.</summary>
    readonly Thing[] standing;

    /// <summary>Outline around all streets. Everything inside of it is road, except for what lies inside of a kerb.</summary>
    readonly Vector2[] outline;
    readonly Vector2[][] kerbsides;

    public Spots(int size)
    {
        var city = CityPlan.Make(size);
        standing = [.. city.Things.Where(static thing => posts.Contains(thing.Model))];
        outline = Polygon.Inset(city.Streets.Outline, BesideRoad);
        kerbsides = [.. city.Streets.Blocks.Select(static block => block.Inset(BesideRoad))];
        foreach (var place in city.Places)
        {
            var ahead = Vector3.Transform(-Vector3.UnitZ, Angles.ToRotation(new Vector3(0, place.Heading, 0)));
            Add(place.Name, place.Door + ahead * BeforeDoor, place.Heading + 180, place.Door + ahead * ToKerb);
        }
        foreach (var (name, place) in CityMap.Areas(city.Streets))
            Add(name, new Vector3(place.X, Furnishing.KerbHeight, place.Y), 0, new Vector3(place.X, 0, place.Y));

        void Add(string name, Vector3 place, float turn, Vector3 street)
        {
            spots.TryAdd(name, (place, turn % 360));
            var kerb = city.Kerbs.Places.Where(static kerb => kerb.Use == KerbUse.Free)
                .MinBy(kerb => Vector2.DistanceSquared(kerb.Place, new Vector2(street.X, street.Z)))!;
            kerbs.TryAdd(name, (new Vector3(kerb.Place.X, 0.02f, kerb.Place.Y), Thing.TurnTo(kerb.Heading)));
        }
    }

    /// <summary>
    /// Returns the rows of the table DeliverPizzaPosition: doors of residential houses around the market. The player looks at the door. No
    /// tree or post stands in the ring, or between the player and the camera of the film.
    /// </summary>
    public static string PizzaDoors(int size)
    {
        const int most = 14;
        var city = CityPlan.Make(size);
        var spots = new Spots(size);
        var rows = new System.Text.StringBuilder("id,groupId,position,rotation\n");
        var id = 0;
        var markets = city.Places.Where(static place => place.Name == "街角市场").Take(1);
        foreach (var market in markets)
            foreach (var house in city.Houses.Where(house => house.Sign == "" && !house.Design.IsShop)
                .Where(house => Vector2.Distance(house.Door, new Vector2(market.Door.X, market.Door.Z)) is > 70 and < 260)
                .Where(house => spots.FindPost(new Vector3(house.Door.X, 0, house.Door.Y) + Vector3.Transform(new Vector3(0.8f, 0, -1.9f),
                    Angles.ToRotation(new Vector3(0, house.Turn + 180, 0))), 2.2f) == null)
                .OrderBy(static house => house.Id * 7919 % 1009).Take(most))
                rows.Append(System.Globalization.CultureInfo.InvariantCulture,
                    $"{++id},1,{house.Door.X:0.##} {Furnishing.KerbHeight:0.##} {house.Door.Y:0.##},0 {(house.Turn + 180) % 360:0.#} 0\n");
        return rows.ToString();
    }

    /// <summary>Returns the row of the table WorldQuest: players accept the job beside the market's door.</summary>
    public static string Quests(int size)
    {
        const string columns = "id,worldQeustType,acceptPosition\n";
        if (new Spots(size).Find("街角市场", false) is not var (place, turn))
            return columns;
        var beside = Beside(place, turn);
        return columns + FormattableString.Invariant($"1,Pizza,{beside.X:0.##} {place.Y:0.##} {beside.Z:0.##}\n");
    }

    static Vector3 Beside(Vector3 place, float turn) =>
        place + Vector3.Transform(new Vector3(-3.4f, 0, 0), Angles.ToRotation(new Vector3(0, turn, 0)));

    /// <summary>Names of all places, which are keys of the map's texts.</summary>
    public IEnumerable<string> Names => spots.Keys;

    /// <summary>
    /// Returns a position before the place with this name, or one at the kerb nearby; null if no place has the name. Names are those of the
    /// map's texts.
    /// </summary>
    public (Vector3 Place, float Turn)? Find(string name, bool isStreet) =>
        (isStreet ? kerbs : spots).TryGetValue(name, out var found) ? found : null;

    /// <summary>Returns true if no tree or post stands within this distance of the way between two places.</summary>
    public bool IsClear(Vector3 from, Vector3 to, float distance) => !Array.Exists(standing, thing =>
        Polygon.DistanceTo(new(from.X, from.Z), new(to.X, to.Z), new(thing.Place.X, thing.Place.Z)) < distance);

    /// <summary>Returns the name of a tree or post within this distance of a place; null if there is none.</summary>
    public string? FindPost(Vector3 place, float distance) =>
        Array.Find(standing, thing => Vector2.Distance(new(thing.Place.X, thing.Place.Z), new(place.X, place.Z)) < distance).Model;

    /// <summary>Returns true if somebody at this place would stand in the road, or so near to it that cars touch him.</summary>
    public bool IsInRoad(Vector3 place)
    {
        var there = new Vector2(place.X, place.Z);
        return Polygon.Contains(outline, there) && !Array.Exists(kerbsides, kerb => Polygon.Contains(kerb, there));
    }
}
