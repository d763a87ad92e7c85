using SkiaSharp;

namespace Engine.Interface;

/// The fonts of this machine, for when the game's own are missing.
public static class MachineFonts
{
    static readonly string[] folders =
    [
        "/usr/share/fonts", "/usr/local/share/fonts",
        Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.UserProfile), ".local/share/fonts"),
        Environment.GetFolderPath(Environment.SpecialFolder.Fonts),
    ];

    /// The file that serves best: one that knows Chinese, else any at all. Null when there is none.
    public static string? Find(bool isBold) => List().MaxBy(path => Rate(path, isBold));

    static IEnumerable<string> List() =>
        from folder in folders
        where Directory.Exists(folder)
        from path in Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories)
        where Path.GetExtension(path) is ".ttf" or ".otf" or ".ttc"
        orderby path.Length, path // Plain ones have short names.
        select path;

    static int Rate(string path, bool isBold)
    {
        using var face = SKTypeface.FromFile(path);
        if (face == null)
            return -1;
        using var font = face.ToFont();
        return (font.ContainsGlyph('的') ? 4 : 0) + (face.IsBold == isBold ? 2 : 0) + (face.FontSlant == SKFontStyleSlant.Upright && !face.IsFixedPitch ? 1 : 0);
    }
}
