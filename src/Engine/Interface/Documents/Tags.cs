using System.Collections.Concurrent;
using System.Reflection;

namespace Engine.Interface;

/// <summary>The controls that documents can use, by the name of their class.</summary>
public static class Tags
{
    static readonly ConcurrentDictionary<string, Func<Element>> known = new() { [nameof(Element)] = () => new Element() };

    /// <summary>Registers all public controls of an assembly that have a constructor without parameters.</summary>
    public static void AddFrom(Assembly program)
    {
        foreach (var type in program.GetExportedTypes())
            if (type.IsSubclassOf(typeof(Element)) && !type.IsAbstract && type != typeof(Root) && type.GetConstructor([]) is { } make)
                known[type.Name] = () => (Element)make.Invoke(null);
    }

    internal static Element? Make(string name) => known.TryGetValue(name, out var make) ? make() : null;
}
