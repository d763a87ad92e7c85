namespace People.Crowd;

/// <summary>The colours of pedestrians, in the order of the colour slots from skin to soles.</summary>
static class CrowdColors
{
    static readonly int[] skins = [0xF6CFB4, 0xF2C3A2, 0xE8B08E, 0xD9A07C, 0xC98A62, 0xA86F4C, 0x8A5A40, 0x6A4432];

    static readonly int[] hairs = [0x4A3328, 0x1F1A1C, 0x6B3A2A, 0xC8793A, 0xE0B878, 0x2E2622, 0x8C8884, 0x3A2A24];

    /// <summary>Colours of a top: the cloth and its trimmings.</summary>
    static readonly (int Main, int Trim)[] tops =
    [
        (0xF2683C, 0xDB5A31), (0xF7EFE0, 0xF2683C), (0x2F6F73, 0xF7EFE0), (0xE9B44C, 0xD8A23B), (0x8E7CC3, 0x7D6BB3), (0x6FA8A0, 0xF7EFE0),
        (0x3B4A63, 0xF7EFE0), (0xC2483F, 0xF7EFE0), (0x47444E, 0x6A6673), (0xC9B08A, 0xB39A75), (0xF0C9C0, 0xC2483F), (0x9FB86C, 0xF7EFE0),
        (0xDDE3E6, 0x3B4A63), (0x5C7FA8, 0xF7EFE0),
    ];

    static readonly int[] bottoms = [0x3B4A63, 0x5A4A42, 0xC9B08A, 0x2E2C33, 0x6E7B8C, 0x4F5D4A, 0x8A7A68, 0x2F6F73];

    static readonly (int Main, int Sole)[] shoes =
        [(0xF7EFE0, 0xFFFFFF), (0x3B4A63, 0xFFFFFF), (0x6B4A36, 0x3A3330),
            (0x2E2C33, 0xFFFFFF), (0xF2683C, 0xFFFFFF), (0x5A4A42, 0x3A3330)];

    /// <summary>Police uniforms: dark blue with a golden badge, each for another colour of skin.</summary>
    internal static readonly int[][] Uniforms =
        [.. new[] { 1, 4, 6 }.Select(static skin => new[] { skins[skin], hairs[1], 0x27406B, 0xE9B44C, 0x1F2A40, 0x24252C, 0x17181D })];

    internal static IEnumerable<int> Draw(int people)
    {
        var random = new Random(7);
        for (var i = 0; i < people; i++)
        {
            var top = Any(tops);
            var shoe = Any(shoes);
            var skin = random.Next(skins.Length);
            // Fair hair only occurs with fair skin.
            var hair = skin < 4 ? Any(hairs) : hairs[random.Next(2) * 4 + 1];
            foreach (var color in (int[])[skins[skin], hair, top.Main, top.Trim, Any(bottoms), shoe.Main, shoe.Sole])
                yield return color;
        }

        T Any<T>(T[] all) => all[random.Next(all.Length)];
    }
}
