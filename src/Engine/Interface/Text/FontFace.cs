using System.Text;
using SkiaSharp.HarfBuzz;
using SkiaSharp;

namespace Engine.Interface;

/// <summary>
/// A font file that shapes and draws text of any size. With a language, characters shared by several languages get the form of that
/// language.
/// </summary>
sealed class FontFace(SKTypeface typeface, string? language = null)
{
    readonly Dictionary<float, SKFont> sizes = [];
    readonly Dictionary<(string, float, float), ShapedText> shaped = [];

    /// <summary>Shapes text with this font. Null for the empty font, which has no glyphs.</summary>
    internal SKShaper? Shaper => field ??= typeface.IsEmpty ? null : new SKShaper(typeface);

    /// <summary>Language for shaping. Null uses the default forms of the font.</summary>
    internal HarfBuzzSharp.Language? Language { get; } = language == null ? null : new HarfBuzzSharp.Language(language);

    internal FontFace In(string other) => new(typeface, other);

    internal bool Knows(Rune letter) => At(16).ContainsGlyph(letter.Value);

    internal SKFont At(float size)
    {
        if (!sizes.TryGetValue(size, out var font))
            sizes[size] = font = new SKFont(typeface, size)
                { Subpixel = true, Edging = SKFontEdging.Antialias, Hinting = SKFontHinting.None };
        return font;
    }

    /// <summary>Shapes a text, or returns the cached result for the same text.</summary>
    internal ShapedText Shape(string text, float size, float spacing)
    {
        const int memory = 2000, longest = 500;
        if (text.Length > longest)
            return new ShapedText(text, this, size, spacing);
        if (shaped.TryGetValue((text, size, spacing), out var known))
            return known;
        if (shaped.Count >= memory)
            shaped.Clear();
        return shaped[(text, size, spacing)] = new ShapedText(text, this, size, spacing);
    }
}
