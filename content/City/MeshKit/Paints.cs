/*
 * Holds colours as 0xRRGGBB numbers without alpha, so code that draws with them has to supply it,
 * as MapPicture does for Grass.
 */
namespace City.MeshKit;

/// <summary>The palette of the city: a few warm colours in sRGB.</summary>
static class Paints
{
    internal const int Coral = 0xF0573F, Teal = 0x3F8F8C, Trim = 0xFFF8EA;
    internal const int Asphalt = 0x6B6E7A, Pavement = 0xD6C5AC, Kerb = 0xE9DCC6, Grass = 0x9DBE6C, Marking = 0xF7F1E2;
    internal const int Metal = 0x3A3F4B, Wood = 0xA9764F, Glass = 0x36505F, Cream = 0xF6ECD9, Marigold = 0xE6B85C;
    internal const int LampLight = 0xFFF3DC, RearLight = 0xD9342B;

    internal static readonly int[] Walls = [0xF6ECD9, 0xEBCFA4, 0xEDB9A2, 0xD98A66, 0xB9674E, 0xAEC2A0, 0xA3BECB, 0xE6B85C];

    internal static readonly int[] Awnings = [Coral, Teal, 0xE6B85C, Coral, 0x3A4C63, Metal];

    /// <summary>
    /// Two of the nine colours stand here twice, so an even pick by index finds each of them twice
    /// as often.
    /// </summary>
    internal static readonly int[] Cars = [0xE8573F, 0x2F6F8F, 0xF2B632, 0x4F8A6A, 0xF3EFE4, 0x1F2C44, 0xF3EFE4, 0x2F6F8F, 0x8A97A3];

    internal static readonly int[] Flags = [Coral, Marigold, Teal, Trim];
}
