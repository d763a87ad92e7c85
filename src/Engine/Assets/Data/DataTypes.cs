using System.Reflection;

namespace Engine.Assets;

/// <summary>Finds classes that data files refer to by their short or full name, in all assemblies that reference the engine.</summary>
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

    /// <summary>
    /// Returns the class with this name. Throws <see cref="DataException"/> if no class derived from <paramref name="baseType"/> has it, or
    /// several do.
    /// </summary>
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
