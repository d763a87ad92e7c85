using System.Text;
using SkiaSharp;

namespace Content.Recipes;

/// Brings a regular and a bold font that know Chinese along, so that every machine shows the same text.
sealed class FontRecipe : IRecipe
{
    const string Folder = "/usr/share/fonts/opentype/noto/";

    /// The one with the forms of mainland China.
    const int FaceInCollection = 2;

    static readonly (string Address, string Collection, SKFontStyle Style)[] fonts =
    [
        ("Fonts/Regular.otf", Folder + "NotoSansCJK-Regular.ttc", SKFontStyle.Normal),
        ("Fonts/Bold.otf", Folder + "NotoSansCJK-Bold.ttc", SKFontStyle.Bold),
    ];

    public string Version => string.Join(' ', fonts.Select(font => new FileInfo(font.Collection) is { Exists: true } file ? file.Length : 0));

    public void Make(IOutput output)
    {
        foreach (var (address, collection, style) in fonts)
            output.Add(address, "font", File.Exists(collection) ? FontCollection.Extract(File.ReadAllBytes(collection), FaceInCollection) : FindOther(style));
    }

    static byte[] FindOther(SKFontStyle style)
    {
        Console.WriteLine("Text will look different here: the package fonts-noto-cjk is missing.");
        using var font = SKFontManager.Default.MatchCharacter(null, style, null, '的') ?? SKTypeface.FromFamilyName(null, style)
            ?? throw new InvalidDataException("This machine has no font at all: install the package fonts-noto-cjk.");
        using var stream = font.OpenStream(out var face);
        var bytes = new byte[stream.Length];
        stream.Read(bytes, bytes.Length);
        return FontCollection.IsCollection(bytes) ? FontCollection.Extract(bytes, face) : bytes;
    }
}
