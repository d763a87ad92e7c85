using Engine.Drawing;

namespace Engine.Assets;

/// <summary>A material as designers write it in JSON: the shader, how it is drawn, and its properties by name.</summary>
public sealed class MaterialFile
{
    public const string Kind = "material";

    string shader = "Standard";
    string[] keywords = [];
    Blend blend = default;
    bool twoSided = false;
    int order = 0;
    Dictionary<string, Color32> colors = [];
    Color32[] palette = [];
    Dictionary<string, Vector4> numbers = [];
    Dictionary<string, Texture?> textures = [];

    /// <summary>
    /// Creates the material. <paramref name="complete"/> sets its textures and must be called once the context has loaded them.
    /// </summary>
    public static Material Read(ReadOnlySpan<byte> json, IDataContext context, out Action complete)
    {
        var file = new MaterialFile();
        var fill = DataValues.Bind(file, DataNode.Parse(json), context);
        fill();
        var material = new Material(file.shader, file.keywords)
            { Blend = file.blend, IsTwoSided = file.twoSided, Order = file.order, Palette = file.palette };
        foreach (var (name, color) in file.colors)
            material.Values.Set(name, color);
        foreach (var (name, numbers) in file.numbers)
            material.Values.Set(name, numbers);
        complete = () =>
        {
            fill();
            foreach (var (name, texture) in file.textures)
                material.Values.Set(name, texture ?? Texture.Missing);
        };
        return material;
    }
}
