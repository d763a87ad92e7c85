using System.Collections.Concurrent;

namespace Engine.Drawing;

/// Numbers for the names of shader properties, so that nothing compares text while drawing.
public static class Property
{
    static readonly ConcurrentDictionary<string, int> ids = new();
    static readonly List<string> names = [];

    public static readonly int BaseColor = Id("_BaseColor");
    public static readonly int MainTexture = Id("_MainTex");

    /// At 1, a surface takes its soft light from a texture, by its mesh's texture coordinates: see LightMap.glsl.
    public static readonly int HasLightMap = Id("_EnableCustomLightMap");
    public static readonly int LightMap = Id("_CustomLightMapTex");
    public static readonly int LightMapDirections = Id("_CustomLightMapDirTex");

    /// Tiling, then offset.
    public static readonly int LightMapPlace = Id("_CustomLightMapTex_ST");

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
