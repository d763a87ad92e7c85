using System.Text;
using SkiaSharp;

namespace Engine.Interface;

/// <summary>
/// Fonts installed on this computer. They are used for characters that the game's fonts lack, and if those fonts are missing.
/// </summary>
public static class MachineFonts
{
    static readonly string[] folders =
    [
        "/usr/share/fonts", "/usr/local/share/fonts",
        Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.UserProfile), ".local/share/fonts"),
        Environment.GetFolderPath(Environment.SpecialFolder.Fonts),
    ];

    static readonly Dictionary<Rune, FontFace?> known = [];
    static readonly Dictionary<(string, int), FontFace> chosen = [];
    static readonly Lazy<FontFace[]> all = new(() =>
        [.. from path in List() let face = SKTypeface.FromFile(path)
            where face is { FontSlant: SKFontStyleSlant.Upright } select new FontFace(face)]);

    /// <summary>Returns a font with this character, or null if there is none.</summary>
    internal static FontFace? FaceWith(Rune letter)
    {
        if (!known.TryGetValue(letter, out var face))
            known[letter] = face = Search(letter);
        return face;
    }

    /// <summary>Asks the system for a suitable font, and otherwise searches all installed fonts.</summary>
    static FontFace? Search(Rune letter)
    {
        if (SKFontManager.Default.MatchCharacter(null, letter.Value) is not { } match)
            return all.Value.FirstOrDefault(face => face.Knows(letter));
        var name = (match.FamilyName, match.FontWeight);
        if (!chosen.TryGetValue(name, out var face))
            chosen[name] = face = new FontFace(match);
        return face;
    }

    /// <summary>
    /// Returns the best font file for the interface, preferably one with Chinese characters. Returns null if no font is installed.
    /// </summary>
    public static string? Find(bool isBold) => List().MaxBy(path => Rate(path, isBold));

    static IEnumerable<string> List() =>
        from folder in folders
        where Directory.Exists(folder)
        from path in Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories)
        where Path.GetExtension(path) is ".ttf" or ".otf" or ".ttc"
        orderby path.Length, path // Regular styles have the shortest names.
        select path;

    static int Rate(string path, bool isBold)
    {
        using var face = SKTypeface.FromFile(path);
        if (face == null)
            return -1;
        using var font = face.ToFont();
        return (font.ContainsGlyph('的') ? 4 : 0) + (face.IsBold == isBold ? 2 : 0)
            + (face.FontSlant == SKFontStyleSlant.Upright && !face.IsFixedPitch ? 1 : 0);
    }
}
