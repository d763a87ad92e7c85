using City.Rooms;
using System.Text.Json;

namespace City;

/// <summary>
/// Derives the sounds of the city from its plan: the background noise of each area, and the things in the streets that make a sound.
/// </summary>
static class SoundPlan
{
    /// <summary>Distance in metres from the shore up to which the sea is heard.</summary>
    const float QuayWidth = 45;

    /// <summary>Distance in metres beside the lanes up to which a street is heard.</summary>
    const float Pavement = 7;

    /// <summary>Distance in metres from the middle of a petrol station up to which it is heard.</summary>
    const float StationReach = 15;

    /// <summary>Every house whose index is a multiple of this number has an air conditioner above the pavement.</summary>
    const int Cooled = 4;

    /// <summary>Adds the sound zones. The game uses the first zone that contains a place, so the smallest ones come first.</summary>
    internal static void AddZones(IOutput output, CityPlan plan)
    {
        var streets = plan.Streets;
        var reach = streets.Size;
        var zones = plan.Things.Where(static thing => thing.Model == "StationRoof")
            .Select(static thing => Zone("Station", Around(new Vector2(thing.Place.X, thing.Place.Z), StationReach)))
            .Concat(streets.Blocks.Where(static block => block.Use == BlockUse.Plaza).Select(static block => Zone("Plaza", block.Kerb)))
            .Concat(streets.Blocks.Where(static block => block.Use is BlockUse.Park or BlockUse.Green)
                .Select(static block => Zone("Park", block.Kerb)))
            .Append(Zone("Quay", Rectangle(-reach, reach, -reach, streets.Shore + QuayWidth)))
            .Concat(streets.Roads.Where(static road => road.IsAvenue).Select(static road => Zone("Avenue", Strip(road))))
            .Append(Zone("SideStreet", streets.Outline))
            .Append(Zone("Fields", Rectangle(-reach, reach, -reach, reach)));
        output.AddText("Config/AmbientSound/AmbientSoundData.asset",
            JsonSerializer.Serialize(new Dictionary<string, object> { ["$type"] = "ZoningData", ["zones"] = zones }), "data");
    }

    /// <summary>Returns one emitter for each kind of thing. It plays at the thing that is nearest to the listener.</summary>
    internal static object[] Voices(CityPlan plan) =>
    [
        Voice("Fountains", "Thing_Fountain",
            plan.Things.Where(static thing => thing.Model == "Fountain").Select(static thing => thing.Place + Vector3.UnitY)),
        Voice("Cafes", "Thing_Cafe",
            plan.Things.Where(static thing => thing.Model == "Cafe").Select(static thing => thing.Place + Vector3.UnitY)),
        Voice("AirConditioners", "Thing_AirConditioner", plan.Houses.Where(static (_, i) => i % Cooled == 0)
            .Select(static house => new Vector3(house.Place.X, 4.5f, house.Place.Y))),
        Voice("Shops", "Room_Shop", plan.Houses.Where(static house => house.Design.HasRoom).Select(ShopRoom.MiddleIn)),
    ];

    /// <summary>Returns the areas below the roofs of petrol stations, where the rain is heard on the roof.</summary>
    internal static IEnumerable<object> Roofs(CityPlan plan) =>
        plan.Things.Where(static thing => thing.Model == "StationRoof").Select(static thing => new
    {
        name = "Roof", position = new[] { thing.Place.X, thing.Place.Y + 2.4f, thing.Place.Z }, angles = new[] { 0, thing.Turn, 0 },
        components = new[]
        {
            new Dictionary<string, object>
            {
                ["$type"] = "SoundRoom", ["Size"] = new[] { 12, 4.8f, 9 }, ["IsOpen"] = true, ["EchoSeconds"] = 0.7f, ["Echo"] = 0.3f,
            },
        },
    });

    static object Voice(string name, string sound, IEnumerable<Vector3> places) => new
    {
        name,
        components = new[]
        {
            new Dictionary<string, object>
            {
                ["$type"] = "EmitterSound", ["AudioEvents"] = new[] { sound },
                ["MultiPositionArray"] = places.Select(static place => new[] { place.X, place.Y, place.Z }),
            },
        },
    };

    static object Zone(string zoneName, IEnumerable<Vector2> corners) =>
        new { zoneName, zonePoints = corners.Select(static corner => new[] { corner.X, 0, corner.Y }) };

    static Vector2[] Strip(Road road)
    {
        var (from, to) = (road.Points[0], road.Points[^1]);
        var side = Vector2.Normalize(new Vector2(to.Y - from.Y, from.X - to.X)) * (road.HalfWidth + Pavement);
        return [from - side, to - side, to + side, from + side];
    }

    static Vector2[] Around(Vector2 middle, float reach) =>
        Rectangle(middle.X - reach, middle.X + reach, middle.Y - reach, middle.Y + reach);

    static Vector2[] Rectangle(float left, float right, float front, float back) =>
        [new(left, front), new(right, front), new(right, back), new(left, back)];
}
