using System.Text;
using SkiaSharp.HarfBuzz;
using SkiaSharp;

namespace Engine.Interface;

/// One font file, ready to shape and draw text of any size. Letters that several languages write in their own way take the
/// forms of the one that is given.
sealed class FontFace(SKTypeface typeface, string? language = null)
{
    readonly Dictionary<float, SKFont> sizes = [];
    readonly Dictionary<(string, float, float), ShapedText> shaped = [];

    /// Null for the empty font, which has no letters.
    internal SKShaper? Shaper => field ??= typeface.IsEmpty ? null : new SKShaper(typeface);

    /// Null for the forms that come first in the file.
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

    /// Two labels with one text, or a label that shows a text again, share the work.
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
