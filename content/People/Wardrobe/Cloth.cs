/*
 * Writes the cloth material, and one JSON asset of type ClothColors for each pair of colours in
 * the table.
 */
using System.Text.Json;

namespace People.Wardrobe;

/// <summary>Colours in which clothes are sold: the cloth, and its cuffs, hems or soles.</summary>
static class Cloth
{
    /// <summary>
    /// The name becomes the file name of the asset, so it must be unique. Colours are red, green
    /// and blue with two hexadecimal digits each.
    /// </summary>
    static readonly (string Name, int Main, int Trim)[] colors =
    [
        ("Orange", 0xF2683C, 0xDB5A31), ("Cream", 0xF7EFE0, 0xF2683C), ("Teal", 0x2F6F73, 0x275D61), ("Yellow", 0xE9B44C, 0xD8A23B),
        ("Violet", 0x8E7CC3, 0x7D6BB3), ("Mint", 0x6FA8A0, 0xF7EFE0), ("Navy", 0x3B4A63, 0xF7EFE0), ("Red", 0xC2483F, 0xF7EFE0),
        ("Black", 0x2E2C33, 0x47444E), ("Sand", 0xC9B08A, 0xB39A75), ("Brown", 0x5A4A42, 0x4A3C35),
        ("SneakerCream", 0xF7EFE0, 0xFFFFFF), ("SneakerOrange", 0xF2683C, 0xFFFFFF), ("SneakerNavy", 0x3B4A63, 0xFFFFFF),
        ("Boots", 0x6B4A36, 0x3A3330),
        ("Lumberjack", 0xC2483F, 0x2E2C33), ("Forest", 0x4F8A63, 0x22343A), ("Denim", 0x5C86B4, 0xF7EFE0), ("Autumn", 0xE3A53C, 0x6B4A36),
        ("FurBrown", 0x7A5238, 0xF7EFE0), ("FurBlack", 0x2E2C33, 0xC9B08A), ("FurTeal", 0x2F6F73, 0xF7EFE0),
    ];

    internal static void Add(IOutput output)
    {
        output.AddText("People/Cloth.mat", """{ "keywords": ["CLOTH"] }""", Engine.Assets.MaterialFile.Kind);
        // X6 always writes six digits, so a colour without red keeps its leading zeros: 0x00FF80
        // becomes #00FF80, not #FF80.
        foreach (var (name, main, trim) in colors)
            output.AddText($"People/Colors/{name}.asset", JsonSerializer.Serialize(new Dictionary<string, object>
            {
                ["$type"] = "ClothColors", ["Main"] = $"#{main:X6}", ["Trim"] = $"#{trim:X6}",
            }), "data");
    }
}
