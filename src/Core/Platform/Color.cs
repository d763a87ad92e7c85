/*
 * Stores a colour as four floats and offers parsing, blending and a change of alpha. Nothing
 * limits the components to the range 0 to 1; TryParse yields only values within it.
 */
using System.Globalization;

namespace Core;

/// <summary>An sRGB colour with components from 0 to 1 and straight (not premultiplied) alpha.</summary>
public readonly record struct Color(float R, float G, float B, float A = 1)
{
    public static readonly Color White = new(1, 1, 1);
    public static readonly Color Black = new(0, 0, 0);
    public static readonly Color Clear = new(0, 0, 0, 0);

    /// <summary>Parses #RGB, #RGBA, #RRGGBB and #RRGGBBAA. The # is optional.</summary>
    public static bool TryParse(ReadOnlySpan<char> text, out Color color)
    {
        // On failure the caller receives white, not a transparent colour.
        color = White;
        text = text.Trim().TrimStart('#');
        if (text.Length is not (3 or 4 or 6 or 8)
            || !uint.TryParse(text, NumberStyles.HexNumber, CultureInfo.InvariantCulture, out var hex))
            return false;
        // Appends full alpha, so that below only the forms with four and eight digits remain: F80
        // becomes F80F.
        if (text.Length is 3 or 6)
            hex = text.Length == 3 ? hex << 4 | 0xF : hex << 8 | 0xFF;
        // Dividing a single digit by 15 equals doubling it: 8 / 15 is the same as 0x88 / 255.
        color = text.Length <= 4
            ? new Color((hex >> 12 & 15) / 15f, (hex >> 8 & 15) / 15f, (hex >> 4 & 15) / 15f, (hex & 15) / 15f)
            : new Color((hex >> 24) / 255f, (hex >> 16 & 255) / 255f, (hex >> 8 & 255) / 255f, (hex & 255) / 255f);
        return true;
    }

    public static Color Lerp(Color a, Color b, float t)
    {
        // Outside 0 to 1, the result stays at the nearer end colour.
        t = Math.Clamp(t, 0, 1);
        return new Color(a.R + (b.R - a.R) * t, a.G + (b.G - a.G) * t, a.B + (b.B - a.B) * t, a.A + (b.A - a.A) * t);
    }

    public Color WithAlpha(float alpha) => this with { A = alpha };
}
