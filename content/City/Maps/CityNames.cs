namespace City.Maps;

/// By which names missions know who lives in the city, and what can stand there.
public static class CityNames
{
    public static IEnumerable<string> People => Neighbours.Cast.All.Select(static person => person.Name);

    public static bool IsWoman(string name) => Neighbours.Cast.All.Any(person => person.Name == name && person.IsWoman);

    public static IEnumerable<string> Things => Interaction.ThingKind.All.Select(static kind => kind.Name);
}
