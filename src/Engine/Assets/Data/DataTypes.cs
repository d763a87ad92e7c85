using System.Reflection;

namespace Engine.Assets;

/// Finds the classes that files name, by their short or full name, in all parts of the program that build on the engine.
static class DataTypes
{
    static readonly Lock door = new();
    static readonly HashSet<Assembly> searched = [];
    static readonly Dictionary<string, List<Type>> types = [];

    internal static void FindAll()
    {
        lock (door)
            Search();
    }

    /// Throws DataException when there is no such class below the base, or several.
    internal static Type Find(string name, Type baseType, int line)
    {
        Type[] found;
        lock (door)
        {
            Search();
            found = [.. types.GetValueOrDefault(name, []).Where(baseType.IsAssignableFrom)];
        }
        return found switch
        {
            [var type] => type,
            [] => throw new DataException(line, $"there is no {baseType.Name} called '{name}'"),
            _ => throw new DataException(line,
                $"'{name}' may be {string.Join(" or ", found.Select(type => type.FullName))}: write the full name"),
        };
    }

    static void Search()
    {
        var engine = typeof(DataTypes).Assembly.GetName().Name;
        foreach (var assembly in AppDomain.CurrentDomain.GetAssemblies())
            if (searched.Add(assembly)
                && (assembly.GetName().Name == engine || assembly.GetReferencedAssemblies().Any(reference => reference.Name == engine)))
                foreach (var type in assembly.GetTypes())
                    if (!type.IsAbstract && !type.IsGenericTypeDefinition && !type.IsInterface)
                    {
                        Add(type.Name, type);
                        Add(type.FullName!, type);
                    }
    }

    static void Add(string name, Type type)
    {
        if (!types.TryGetValue(name, out var list))
            types[name] = list = [];
        if (!list.Contains(type))
            list.Add(type);
    }
}
