using Engine.Interface;

namespace Content.Recipes;

/// <summary>Adds a regular and a bold font with Chinese characters to the content, so that texts look the same on every machine.</summary>
sealed class FontRecipe : IRecipe
{
    const string Folder = "/usr/share/fonts/opentype/noto/";

    /// <summary>Index of the font with the character forms of mainland China.</summary>
    const int FaceInCollection = 2;

    static readonly (string Address, string Collection, bool IsBold)[] fonts =
    [
        ("Fonts/Regular.otf", Folder + "NotoSansCJK-Regular.ttc", false),
        ("Fonts/Bold.otf", Folder + "NotoSansCJK-Bold.ttc", true),
    ];

    public string Version =>
        string.Join(' ', fonts.Select(font => new FileInfo(font.Collection) is { Exists: true } file ? file.Length : 0));

    public void Make(IOutput output)
    {
        foreach (var (address, collection, isBold) in fonts)
            output.Add(address, "font", File.Exists(collection) ? FontCollection.Extract(File.ReadAllBytes(collection), FaceInCollection)
                : FindOther(isBold));
    }

    static byte[] FindOther(bool isBold)
    {
        var best = MachineFonts.Find(isBold)
            ?? throw new InvalidDataException("this machine has no font: install the package fonts-noto-cjk");
        Console.WriteLine($"The package fonts-noto-cjk is missing, so text is drawn with {best}.");
        var file = File.ReadAllBytes(best);
        return FontCollection.IsCollection(file) ? FontCollection.Extract(file, 0) : file;
    }
}
