namespace City.Maps;

/// <summary>Names under which missions refer to neighbours and things.</summary>
public static class CityNames
{
    public static IEnumerable<string> People => Neighbours.Cast.All.Select(static person => person.Name);

    public static bool IsWoman(string name) => Neighbours.Cast.All.Any(person => person.Name == name && person.IsWoman);

    /// <summary>Returns the row of the neighbour with this name in the table Npc.</summary>
    public static int RowOf(string name) => Neighbours.Cast.RowOf(Neighbours.Cast.All.First(person => person.Name == name));

    public static IEnumerable<string> Things => Interaction.ThingKind.All.Select(static kind => kind.Name);
}
