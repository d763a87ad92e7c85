using System.Collections.Concurrent;

namespace Engine.Drawing;

/// <summary>
/// A shader with values for its properties. Renderers share materials; their differences go into palettes and the renderers' own values.
/// </summary>
public sealed class Material(string shader, params string[] keywords)
{
    /// <summary>The usual material: lit, with support for all surface kinds.</summary>
    public static readonly Material Standard = new("Standard");

    /// <summary>Like <see cref="Standard"/>, but the shader also draws windows on walls. For distant meshes.</summary>
    public static readonly Material FarWalls = new("Standard", "WINDOWS");

    /// <summary>Like <see cref="Standard"/>, but for transparent panes.</summary>
    public static readonly Material Pane = new("Standard", "PANE") { Blend = Blend.Alpha };

    /// <summary>Like <see cref="Standard"/>, with a band of light that passes over the object again and again.</summary>
    public static readonly Material Treasure = new("Standard", "ARC");

    public static readonly Material Water = new("Water") { Order = 1 };

    /// <summary>A soft round spot, for quads.</summary>
    public static readonly Material Spot = new("Spot") { Blend = Blend.Alpha, IsTwoSided = true };

    /// <summary>A soft round spot that adds its light to the picture, for quads.</summary>
    public static readonly Material Spark = new("Spot") { Blend = Blend.Add, IsTwoSided = true };

    /// <summary>One plain colour, for quads.</summary>
    public static readonly Material Plain = new("Picture") { Blend = Blend.Alpha, IsTwoSided = true };

    /// <summary>The glow of lamps at night, for Mesh.Square. Palette slot 1 is the colour; the scale is the width in metres.</summary>
    public static readonly Material Halo = new("Halo") { Blend = Blend.Add };

    /// <summary>The reflection of a lamp's glow on a wet street.</summary>
    internal static readonly Material Gleam = new("Gleam") { Blend = Blend.Add };

    /// <summary>Outlines around renderers.</summary>
    internal static readonly Material Outline = new("Outline") { ShowsBacks = true };

    /// <summary>Replaces a material that is missing or whose shader doesn't compile.</summary>
    public static readonly Material Missing = new("Missing") { IsPlaceholder = true };

    internal string ShaderName { get; } = shader;

    internal string[] Keywords { get; } = keywords;

    internal bool IsHalo { get; } = shader == "Halo";

    public bool IsPlaceholder { get; init; }

    public Blend Blend { get; init; }

    public bool IsTwoSided { get; init; }

    /// <summary>Whether only the sides facing away from the camera are drawn.</summary>
    public bool ShowsBacks { get; init; }

    /// <summary>
    /// Place in the drawing order: lower ones first. Large surfaces such as the ground are drawn late, because hidden pixels cost nothing.
    /// </summary>
    public int Order { get; init; }

    /// <summary>Whether many copies may be drawn in one call. If not, Graphics.DrawInstanced draws nothing.</summary>
    public bool Instancing { get; set; } = true;

    public PropertyValues Values { get; private init; } = new();

    /// <summary>Colours of slots 1 to 15, for objects without a palette of their own.</summary>
    public Color32[] Palette { get; init; } = [];

    /// <summary>
    /// The material to draw with. Materials that differ only in their palettes share it, so that they are drawn together.
    /// </summary>
    internal Material Look =>
        Palette.Length == 0 || !Values.IsEmpty || !Instancing ? this : look ??= looks.GetOrAdd((ToString(), Blend, IsTwoSided, Order),
            static (_, from) => new Material(from.ShaderName, from.Keywords)
        {
            Blend = from.Blend, IsTwoSided = from.IsTwoSided, Order = from.Order,
        }, this);

    static readonly ConcurrentDictionary<(string, Blend, bool, int), Material> looks = new();

    Material? look;

    /// <summary>Position of the palette in the frame packet, and the frame for which it is valid.</summary>
    internal (int Frame, int First) PackedPalette;

    /// <summary>Position of this material's values in the frame packet, and the frame for which it is valid.</summary>
    internal (int Frame, int Index) Packed;

    internal int Id { get; } = Interlocked.Increment(ref lastId);

    /// <summary>The drawer's compiled shader program for this material.</summary>
    internal object? Program;

    static int lastId;

    /// <summary>Returns a copy whose shader has one more keyword. Both share their values.</summary>
    public Material With(string keyword) => new(ShaderName, [.. Keywords, keyword])
    {
        Blend = Blend, IsTwoSided = IsTwoSided, ShowsBacks = ShowsBacks, Order = Order, Instancing = Instancing, Values = Values,
        Palette = Palette, IsPlaceholder = IsPlaceholder,
    };

    public override string ToString() => string.Join(' ', [ShaderName, .. Keywords]);
}
