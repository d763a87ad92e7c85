/*
 * Holds the names that the units of a mission may use and reports a fault, with the known names,
 * for a "vehicle", "item", "person" or "thing" that isn't among them.
 */
using City.Maps;
using Engine.Assets;

namespace Content.Missions;

/// <summary>The names that missions can use for places, people, vehicles, things and items.</summary>
sealed class MissionNames(PlaceNames places, IEnumerable<string> vehicles, IEnumerable<string> items)
{
    readonly Dictionary<string, HashSet<string>> kinds = new()
    {
        ["vehicle"] = [.. vehicles], ["item"] = [.. items], ["person"] = [.. CityNames.People], ["thing"] = [.. CityNames.Things],
    };

    internal PlaceNames Places => places;

    internal void Check(DataNode unit, string path, IOutput output)
    {
        // The keys double as the member names looked up in the unit; a missing member is no fault.
        foreach (var (kind, known) in kinds)
            if (unit[kind] is { } name && !known.Contains(name.Text))
                output.Fault(path, name.Line, $"there is no {kind} '{name.Text}', only {string.Join(", ", known)}");
    }
}
