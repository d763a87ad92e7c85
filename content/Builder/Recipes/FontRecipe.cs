using SkiaSharp;

namespace Content.Recipes;

/// Brings a regular and a bold font that know Chinese along, so that every machine shows the same text.
sealed class FontRecipe : IRecipe
{
    const string Folder = "/usr/share/fonts/opentype/noto/";

    /// The one with the forms of mainland China.
    const int FaceInCollection = 2;

    static readonly (string Address, string Collection, bool IsBold)[] fonts =
    [
        ("Fonts/Regular.otf", Folder + "NotoSansCJK-Regular.ttc", false),
        ("Fonts/Bold.otf", Folder + "NotoSansCJK-Bold.ttc", true),
    ];

    public string Version => string.Join(' ', fonts.Select(font => new FileInfo(font.Collection) is { Exists: true } file ? file.Length : 0));

    public void Make(IOutput output)
    {
        foreach (var (address, collection, isBold) in fonts)
            output.Add(address, "font", File.Exists(collection) ? FontCollection.Extract(File.ReadAllBytes(collection), FaceInCollection) : FindOther(isBold));
    }

    /// Any font that knows Chinese, else any at all.
    static byte[] FindOther(bool isBold)
    {
        var best = ListFonts().MaxBy(path => Rate(path, isBold))
            ?? throw new InvalidDataException("this machine has no font: install the package fonts-noto-cjk");
        Console.WriteLine($"The package fonts-noto-cjk is missing, so text is drawn with {best}.");
        var file = File.ReadAllBytes(best);
        return FontCollection.IsCollection(file) ? FontCollection.Extract(file, 0) : file;
    }

    static IEnumerable<string> ListFonts() =>
        from folder in new[] { "/usr/share/fonts", "/usr/local/share/fonts", Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.UserProfile), ".local/share/fonts") }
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
