using Engine.Drawing;

namespace Veyra.World.Vehicles;

/// <summary>
/// The paint of a vehicle: the body, the roof, and those parts that are light by nature, such as the roof of the compact car.
/// </summary>
public readonly record struct VehiclePaint(Color Body, Color Roof, Color Light)
{
    /// <summary>Size of the detailed model's palette: the body, light parts, five lamps, and the roof.</summary>
    public const int Slots = 8;

    public static readonly VehiclePaint None = Of(Color.White);

    /// <summary>
    /// Paints a vehicle in one or two colours. The second is for the roof; without it, the roof has that of the body, and light parts stay
    /// light.
    /// </summary>
    public static VehiclePaint Of(params IReadOnlyList<Color> colors) => colors.Count == 0 ? None
        : new(colors[0], colors[Math.Min(colors.Count - 1, 1)], colors.Count > 1 ? colors[1] : Color.White);

    /// <summary>Returns the colours that a table lists, such as "#1B2333,#E9B44C".</summary>
    public static Color[] Parse(string colors) =>
        Array.ConvertAll(colors.Split(','), static text => Color.TryParse(text, out var color) ? color : Color.White);

    public static VehiclePaint Lerp(VehiclePaint from, VehiclePaint to, float share) => new(Color.Lerp(from.Body, to.Body, share),
        Color.Lerp(from.Roof, to.Roof, share), Color.Lerp(from.Light, to.Light, share));

    /// <summary>Writes the colours into the palette of a detailed model. The lamps stay as they are.</summary>
    public void WriteTo(Color32[] palette) => (palette[0], palette[1], palette[7]) = (ToBytes(Body), ToBytes(Light), ToBytes(Roof));

    /// <summary>Returns the palette of a detailed model whose lamps are off.</summary>
    public Color32[] ToPalette()
    {
        var palette = new Color32[Slots];
        palette.AsSpan().Fill(new Color32(210, 210, 210));
        WriteTo(palette);
        return palette;
    }

    internal static Color32 ToBytes(Color color) =>
        new((byte)(color.R * 255 + 0.5f), (byte)(color.G * 255 + 0.5f), (byte)(color.B * 255 + 0.5f));
}
