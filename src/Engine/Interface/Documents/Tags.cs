using System.Collections.Concurrent;
using System.Reflection;

namespace Engine.Interface;

/// The controls that documents can name, by their class.
public static class Tags
{
    static readonly ConcurrentDictionary<string, Func<Element>> known = new() { [nameof(Element)] = () => new Element() };

    /// All public controls of a program that can be made without arguments.
    public static void AddFrom(Assembly program)
    {
        foreach (var type in program.GetExportedTypes())
            if (type.IsSubclassOf(typeof(Element)) && !type.IsAbstract && type != typeof(Root) && type.GetConstructor([]) is { } make)
                known[type.Name] = () => (Element)make.Invoke(null);
    }

    internal static Element? Make(string name) => known.TryGetValue(name, out var make) ? make() : null;
}
