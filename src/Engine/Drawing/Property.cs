using System.Collections.Concurrent;

namespace Engine.Drawing;

/// Numbers for the names of shader properties, so that nothing compares text while drawing.
public static class Property
{
    static readonly ConcurrentDictionary<string, int> ids = new();
    static readonly List<string> names = [];

    public static readonly int BaseColor = Id("_BaseColor");
    public static readonly int MainTexture = Id("_MainTex");

    public static int Id(string name)
    {
        if (ids.TryGetValue(name, out var id))
            return id;
        lock (names)
            return ids.GetOrAdd(name, static name =>
            {
                names.Add(name);
                return names.Count - 1;
            });
    }

    public static string NameOf(int id)
    {
        lock (names)
            return names[id];
    }
}
