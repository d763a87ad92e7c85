namespace City.Maps;

/// Where one stands before the places that the map names, and where a car stands there: at a free kerb nearby.
public sealed class Spots
{
    const float BeforeDoor = 2.4f, ToKerb = 6;

    readonly Dictionary<string, (Vector3 Place, float Turn)> spots = [], kerbs = [];

    public Spots(int size)
    {
        var city = CityPlan.Make(size);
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

    /// By the name that the map's texts have for it. Null when there is no such place.
    public (Vector3 Place, float Turn)? Find(string name, bool isStreet) =>
        (isStreet ? kerbs : spots).TryGetValue(name, out var found) ? found : null;
}
