/*
 * Paints a gradient once into a small atlas tile and stretches that tile over each box it is drawn
 * into. Read parses the two colours from style text, and the first Write calls Paint and keeps the
 * result for later calls.
 */
namespace Engine.Interface;

/// <summary>A vertical gradient between two colours.</summary>
public sealed class GradientPicture(Color upper, Color lower) : ElementPicture
{
    const int Steps = 64;

    Tile? tile;

    internal static GradientPicture? Read(string text)
    {
        // Commas also separate the numbers within a colour, so each comma is tried.
        for (var comma = text.IndexOf(','); comma > 0; comma = text.IndexOf(',', comma + 1))
            if (StyleReader.TryColor(text[..comma].Trim(), out var upper)
                && StyleReader.TryColor(text[(comma + 1)..].Trim(), out var lower))
                return new GradientPicture(upper, lower);
        // Reached when no comma leaves a valid colour on both sides. A comma at index 0 also ends
        // the search, as the upper colour would be empty.
        return null;
    }

    internal override void Write(QuadWriter to, Element element, Rect box, float radius)
    {
        tile ??= Paint();
        to.AddTexture(tile.Value.Texture, tile.Value.Source, box, element[StyleProperty.BackgroundTint].Color, isStraight: false,
            radius: radius);
    }

    Tile Paint()
    {
        var painted = Atlas.Take(4, Steps);
        var canvas = Easel.Begin(4, Steps);
        // The ends lie at the centres of the first and last rows, 0.5 and 63.5, so these rows get
        // the exact colours.
        using var shader = SkiaSharp.SKShader.CreateLinearGradient(new(0, 0.5f), new(0, Steps - 0.5f), [upper.ToSkia(), lower.ToSkia()],
            SkiaSharp.SKShaderTileMode.Clamp);
        using var paint = new SkiaSharp.SKPaint { Shader = shader };
        canvas.DrawRect(0, 0, 4, Steps, paint);
        Easel.End(painted);
        return painted;
    }
}
