using System.Collections.Concurrent;

namespace Engine.Drawing;

/// A shader with the values of its properties. Renderers share materials; what differs from one to another goes
/// into palettes and the renderer's own values.
public sealed class Material(string shader, params string[] keywords)
{
    /// All surface kinds, lit. Nearly everything is drawn with it.
    public static readonly Material Standard = new("Standard");

    /// The same for meshes with walls seen from afar, whose windows are drawn by the shader.
    public static readonly Material FarWalls = new("Standard", "WINDOWS");

    /// The same for panes that one looks through.
    public static readonly Material Pane = new("Standard", "PANE") { Blend = Blend.Alpha };

    /// <summary>Standard, with a band of light that passes over it again and again.</summary>
    public static readonly Material Treasure = new("Standard", "ARC");

    public static readonly Material Water = new("Water") { Order = 1 };

    /// For quads: a soft round spot; a spot that shines; one plain colour.
    public static readonly Material Spot = new("Spot") { Blend = Blend.Alpha, IsTwoSided = true };

    public static readonly Material Spark = new("Spot") { Blend = Blend.Add, IsTwoSided = true };

    public static readonly Material Plain = new("Picture") { Blend = Blend.Alpha, IsTwoSided = true };

    /// The glow of lamps at night, for Mesh.Square. Palette slot 1 is its colour, the scale its width in metres.
    public static readonly Material Halo = new("Halo") { Blend = Blend.Add };

    /// What a halo leaves on a wet street.
    internal static readonly Material Gleam = new("Gleam") { Blend = Blend.Add };

    /// For the outlines of renderers.
    internal static readonly Material Outline = new("Outline") { ShowsBacks = true };

    /// Stands in for a material that is missing or whose shader doesn't compile.
    public static readonly Material Missing = new("Missing") { IsPlaceholder = true };

    internal string ShaderName { get; } = shader;

    internal string[] Keywords { get; } = keywords;

    internal bool IsHalo { get; } = shader == "Halo";

    public bool IsPlaceholder { get; init; }

    public Blend Blend { get; init; }

    public bool IsTwoSided { get; init; }

    /// Only those sides of a mesh are drawn that look away from the eye.
    public bool ShowsBacks { get; init; }

    /// Lower ones are drawn first. Large surfaces that others stand on come late, so that hidden pixels cost nothing.
    public int Order { get; init; }

    /// Many placements may be drawn in one call. Without it, instanced draws show nothing.
    public bool Instancing { get; set; } = true;

    public PropertyValues Values { get; } = new();

    /// The colours of slots 1 to 15, for what has no palette of its own.
    public Color32[] Palette { get; init; } = [];

    /// What it is drawn with. Materials that differ only in their palettes share it, so that they are drawn together.
    internal Material Look =>
        Palette.Length == 0 || !Values.IsEmpty || !Instancing ? this : look ??= looks.GetOrAdd((ToString(), Blend, IsTwoSided, Order),
            static (_, from) => new Material(from.ShaderName, from.Keywords)
        {
            Blend = from.Blend, IsTwoSided = from.IsTwoSided, Order = from.Order,
        }, this);

    static readonly ConcurrentDictionary<(string, Blend, bool, int), Material> looks = new();

    Material? look;

    /// Where the frame packet keeps the palette, and for which frame.
    internal (int Frame, int First) PackedPalette;

    /// Where the frame packet keeps this material's values, and for which frame.
    internal (int Frame, int Index) Packed;

    internal int Id { get; } = Interlocked.Increment(ref lastId);

    /// What the drawer keeps for this material.
    internal object? Program;

    static int lastId;

    public override string ToString() => string.Join(' ', [ShaderName, .. Keywords]);
}
