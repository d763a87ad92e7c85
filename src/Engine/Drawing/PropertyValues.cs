namespace Engine.Drawing;

/// <summary>Values of shader properties, either of a material or of one renderer. Shaders ignore properties that they don't have.</summary>
public sealed class PropertyValues
{
    internal readonly List<(int Property, Vector4 Value)> Vectors = [];
    internal readonly List<(int Property, Texture Texture)> Textures = [];

    public bool IsEmpty => Vectors.Count == 0 && Textures.Count == 0;

    public void Set(int property, Vector4 value)
    {
        var at = FindVector(property);
        if (at < 0)
            Vectors.Add((property, value));
        else
            Vectors[at] = (property, value);
    }

    public void Set(int property, float value) => Set(property, new Vector4(value, 0, 0, 0));

    /// <summary>Sets an sRGB colour.</summary>
    public void Set(int property, Color32 color) => Set(property, new Vector4(color.R, color.G, color.B, color.A) / 255);

    public void Set(int property, Color color) => Set(property, new Vector4(color.R, color.G, color.B, color.A));

    public void Set(int property, Texture texture)
    {
        Textures.RemoveAll(entry => entry.Property == property);
        Textures.Add((property, texture));
    }

    public void Set(string property, Vector4 value) => Set(Property.Id(property), value);

    public void Set(string property, float value) => Set(Property.Id(property), value);

    public void Set(string property, Color32 color) => Set(Property.Id(property), color);

    public void Set(string property, Color color) => Set(Property.Id(property), color);

    public void Set(string property, Texture texture) => Set(Property.Id(property), texture);

    /// <summary>
    /// Sets a baked light map, which replaces the soft light from the city's height map. It is read at the mesh's texture coordinates.
    /// </summary>
    public void SetLightMap(Texture light, Texture? directions, Vector2 tiling, Vector2 offset)
    {
        Set(Property.HasLightMap, 1);
        Set(Property.LightMap, light);
        Set(Property.LightMapDirections, directions ?? Texture.White);
        Set(Property.LightMapPlace, new Vector4(tiling, offset.X, offset.Y));
    }

    /// <summary>Returns the value, or zero if it was never set.</summary>
    public Vector4 Get(int property)
    {
        var at = FindVector(property);
        return at < 0 ? Vector4.Zero : Vectors[at].Value;
    }

    public void Clear()
    {
        Vectors.Clear();
        Textures.Clear();
    }

    int FindVector(int property)
    {
        for (var i = 0; i < Vectors.Count; i++)
            if (Vectors[i].Property == property)
                return i;
        return -1;
    }
}
