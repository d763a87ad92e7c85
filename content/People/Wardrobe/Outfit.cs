namespace People.Wardrobe;

/// <summary>A person: the pieces, and the colours in the order of the slots, from skin to soles.</summary>
sealed record Outfit(string Name, Figure Figure, string[] Pieces, int[] Colors)
{
    static readonly string[] always = ["Head", "Hands", "Shoes"];

    static readonly Dictionary<string, string> places = new()
    {
        ["ShortHair"] = "Hair", ["Bob"] = "Hair", ["Bun"] = "Hair",
        ["Hoodie"] = "Top", ["Shirt"] = "Top", ["StripedShirt"] = "Top", ["BadgeShirt"] = "Top", ["Jacket"] = "Top", ["Coat"] = "Top",
        ["Trousers"] = "Bottom", ["Shorts"] = "Bottom", ["Skirt"] = "Bottom",
    };

    internal static readonly Outfit[] All =
    [
        new("Leo", Figure.Man, ["ShortHair", "Hoodie", "Trousers"], [0xF6CFB4, 0x4A3328, 0xF2683C, 0xDB5A31, 0x3B4A63, 0xF7EFE0, 0xFFFFFF]),
        new("Mina", Figure.Woman, ["Bob", "StripedShirt", "Skirt"], [0xF2C3A2, 0x6B3A2A, 0xF7EFE0, 0xF2683C, 0x2F6F73, 0xF2683C, 0xFFFFFF]),
        new("Sam", Figure.Man, ["ShortHair", "Jacket", "Trousers"], [0x8A5A40, 0x1F1A1C, 0x2F6F73, 0xF7EFE0, 0x5A4A42, 0x5A4A42, 0x3A3330]),
        new("Ida", Figure.Woman, ["Bun", "Coat", "Trousers"], [0xC98A62, 0x1F1A1C, 0xE9B44C, 0xD8A23B, 0x3B4A63, 0x6B3A2A, 0x3A3330]),
        new("Ben", Figure.Man, ["ShortHair", "BadgeShirt", "Shorts"],
            [0xE8B08E, 0xC8793A, 0x6FA8A0, 0xF7EFE0, 0xC9B08A, 0x3B4A63, 0xFFFFFF]),
        new("Eva", Figure.Woman, ["Bob", "Hoodie", "Trousers"], [0xF6CFB4, 0xC8793A, 0x8E7CC3, 0x7D6BB3, 0x3B4A63, 0xF7EFE0, 0xFFFFFF]),
    ];

    internal IEnumerable<string> AllPieces => always.Concat(Pieces);

    /// <summary>Returns the place of a piece on the body. Pieces of the same place replace each other.</summary>
    internal static string PlaceOf(string piece) => places.GetValueOrDefault(piece, piece);
}
