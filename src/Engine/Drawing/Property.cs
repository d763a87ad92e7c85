using System.Collections.Concurrent;

namespace Engine.Drawing;

/// <summary>Gives the names of shader properties numbers, so that no text is compared while drawing.</summary>
public static class Property
{
    static readonly ConcurrentDictionary<string, int> ids = new();
    static readonly List<string> names = [];

    public static readonly int BaseColor = Id("_BaseColor");
    public static readonly int MainTexture = Id("_MainTex");

    /// <summary>
    /// If this property is 1, a surface takes its soft light from a texture, at its mesh's texture coordinates. See LightMap.glsl.
    /// </summary>
    public static readonly int HasLightMap = Id("_EnableCustomLightMap");
    public static readonly int LightMap = Id("_CustomLightMapTex");
    public static readonly int LightMapDirections = Id("_CustomLightMapDirTex");

    /// <summary>Tiling of the light map in X and Y, and its offset in Z and W.</summary>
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
