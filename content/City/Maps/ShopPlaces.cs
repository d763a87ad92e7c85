using System.Globalization;
using City.Interaction;
using City.Rooms;

namespace City.Maps;

/// <summary>Finds out what is sold where in the city, so that the builder can report shops without a place.</summary>
public static class ShopPlaces
{
    /// <summary>Returns the rows of the table Shop that have a room in the city.</summary>
    public static HashSet<string> Rooms(int size) =>
        [.. ShopRoom.Shops(CityPlan.Make(size)).Select(static shop => shop.Shop.ToString(CultureInfo.InvariantCulture))];

    /// <summary>
    /// Returns the rows of the table ShopComp whose machine, shelf or wall stands in the city, and whether it displays goods.
    /// </summary>
    public static Dictionary<string, bool> Stands(int size) =>
        ThingPlaces.Find(CityPlan.Make(size)).Select(static thing => thing.Kind).Where(static kind => kind.Script == "ShopThing")
            .DistinctBy(static kind => kind.Guid).ToDictionary(static kind => kind.Guid, static kind => kind.Displays.Length > 0);
}
