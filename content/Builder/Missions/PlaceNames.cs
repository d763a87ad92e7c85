using System.Globalization;
using City.Maps;
using Engine.Assets;

namespace Content.Missions;

/// <summary>
/// Finds places by name. "Corner Market" is the place before its door, "Corner Market, street" the kerb nearby, and "Corner Market: 2 1"
/// lies two metres to the right and one metre ahead, facing the street.
/// </summary>
sealed class PlaceNames(string mapTexts)
{
    const string Street = ", street";

    readonly Spots spots = new(City.CityRecipe.Size);

    readonly Dictionary<string, string> keys = ReadKeys(mapTexts);

    /// <summary>All names, for error messages.</summary>
    internal string Known =>
        string.Join(", ", keys.Where(name => spots.Find(name.Value, isStreet: false) != null).Select(static name => name.Key).Order());

    /// <summary>Places that have no text on the map, so that missions can't name them.</summary>
    internal IEnumerable<string> Nameless => spots.Names.Except(keys.Values);

    /// <summary>Returns the place and a direction in degrees; null if the city has no such place.</summary>
    public (Vector3 Place, float Turn)? Find(string text)
    {
        var parts = text.Split(": ");
        var isStreet = parts[0].EndsWith(Street, StringComparison.Ordinal);
        var name = isStreet ? parts[0][..^Street.Length] : parts[0];
        if (spots.Find(keys.GetValueOrDefault(name, name), isStreet) is not var (place, turn))
            return null;
        if (parts.Length == 1)
            return (place, turn);
        var steps = parts[1].Split(' ')
            .Select(static step => float.TryParse(step, CultureInfo.InvariantCulture, out var metres) ? metres : float.NaN)
            .ToArray();
        return parts.Length == 2 && steps is [var right, var ahead] && float.IsFinite(right + ahead)
            ? (place + Vector3.Transform(new Vector3(right, 0, ahead), Angles.ToRotation(new Vector3(0, turn, 0))), turn) : null;
    }

    /// <summary>Returns the name of a tree or post within this distance of a place; null if there is none.</summary>
    internal string? FindPost(Vector3 place, float distance) => spots.FindPost(place, distance);

    /// <summary>Returns true if somebody at this place would stand in the road.</summary>
    internal bool IsInRoad(Vector3 place) => spots.IsInRoad(place);

    /// <summary>Returns the keys of the map's texts by their English texts.</summary>
    static Dictionary<string, string> ReadKeys(string text)
    {
        var rows = Csv.Read(text).Select(static row => row.Cells).ToArray();
        var english = rows[0].IndexOf("en-US");
        return rows.Skip(1).DistinctBy(row => row[english]).ToDictionary(row => row[english], static row => row[0]);
    }
}
