/*
 * Holds the strokes that FaceMaker paints on the usual head, by name. The names become those of
 * the pieces. Strokes overlap, and a larger lift puts one in front of another, so a new stroke
 * needs a lift that fits between its neighbours. BrowAfar and MouthAfar replace a whole set in
 * coarse meshes, whatever its name.
 */
namespace People.Faces;

/// <summary>Eyes, brows and mouths, each painted in a few strokes.</summary>
static class Features
{
    const int Dark = 0x2A2124, White = 0xFFFFFF, Lip = 0x9C4B3F, Inside = 0x6B2A2C, Brow = 0xA39A98;

    /// <summary>
    /// Eyes lie at .041 to either side. The highlights lie at .045 and -.037, both .004 towards the
    /// same side. Open stacks edge, iris, pupil and highlight at lifts of .003, .0044, .0052 and
    /// .0062. Sleepy lays a lid in the slot of skin over the eye at .0062; it ends at .0040 - .0088
    /// = -.0048, just above the highlights, and a dark line at .0066 covers its edge.
    /// </summary>
    internal static readonly Dictionary<string, Dab[]> Eyes = new()
    {
        ["Round"] = [new(.041f, -.008f, .0130f, .0172f, Dark), .. Glints(-.001f)],
        ["Brown"] = Open(0x7A4A2B), ["Blue"] = Open(0x4C86B8), ["Green"] = Open(0x5F9160),
        ["Almond"] = [new(.0415f, -.0085f, .0160f, .0124f, Dark, Turn: 10), new(.056f, -.0025f, .0060f, .0016f, Dark, .0034f, 30),
            .. Glints(-.005f)],
        ["Sleepy"] = [new(.041f, -.0100f, .0142f, .0135f, Dark), .. Glints(-.010f),
            new(.041f, .0040f, .0172f, .0088f, White, .0062f, 0, Wardrobe.Slot.Skin), new(.041f, -.0038f, .0150f, .0014f, Dark, .0066f)],
        ["Lashes"] = [new(.041f, -.008f, .0132f, .0168f, Dark), new(.0545f, -.0005f, .0058f, .0013f, Dark, .0036f, 18),
            new(.0535f, .0050f, .0056f, .0013f, Dark, .0036f, 38), new(.0495f, .0098f, .0052f, .0013f, Dark, .0036f, 58),
                .. Glints(-.001f)],
    };

    /// <summary>
    /// Strokes are given for one side and mirrored by FaceMaker. The two of Arched tilt in opposite
    /// directions and overlap between about .0405 and .0445, so that they join to one brow.
    /// </summary>
    internal static readonly Dictionary<string, Dab[]> Brows = new()
    {
        ["Soft"] = [Hair(.043f, .0262f, .0170f, .0036f, -3)],
        ["Thin"] = [Hair(.043f, .0275f, .0165f, .0020f, -6)],
        ["Thick"] = [Hair(.0425f, .0262f, .0182f, .0060f, -2)],
        ["Arched"] = [Hair(.0345f, .0268f, .0100f, .0032f, 18), Hair(.0510f, .0275f, .0105f, .0028f, -20)],
        ["Straight"] = [Hair(.0410f, .0218f, .0190f, .0044f, 0)],
        ["Bold"] = [Hair(.0430f, .0270f, .0185f, .0050f, 5)],
    };

    /// <summary>
    /// The mouth as seen from some metres away. It is a single stroke, which survives in coarse meshes; <see cref="BrowAfar"/> is the same
    /// for brows.
    /// </summary>
    internal static readonly Dab MouthAfar = new(0, -.0640f, .0145f, .0034f, Lip, .0060f, IsAlone: true);

    /// <summary>
    /// Only the lift differs from what Hair gives: .0075 instead of .0055 holds the stroke clear of
    /// the skin of a coarse head.
    /// </summary>
    internal static readonly Dab BrowAfar = Hair(.0425f, .0268f, .0175f, .0042f, -3) with { Lift = .0075f };

    /// <summary>
    /// A stroke in the middle must be set alone, or it would be painted twice in one place. Both
    /// strokes of Smirk are alone although they lie beside the middle, which keeps the mouth
    /// uneven. In Small the stroke reaches from -.0014 to .0118, so it meets its mirror image in
    /// the middle.
    /// </summary>
    internal static readonly Dictionary<string, Dab[]> Mouths = new()
    {
        ["Smile"] = [new(.0125f, -.0607f, .0085f, .0030f, Lip, Turn: 24), new(0, -.0635f, .0085f, .0030f, Lip, IsAlone: true)],
        ["Calm"] = [new(0, -.0635f, .0150f, .0026f, Lip, IsAlone: true)],
        ["Grin"] = [new(0, -.0640f, .0200f, .0090f, Inside, IsAlone: true), new(0, -.0602f, .0165f, .0040f, White, .0046f, IsAlone: true)],
        ["Laugh"] = [new(0, -.0640f, .0168f, .0098f, Inside, IsAlone: true), new(0, -.0592f, .0140f, .0034f, White, .0046f, IsAlone: true),
            new(0, -.0698f, .0092f, .0034f, 0xDB7F7A, .0044f, IsAlone: true), new(.0175f, -.0585f, .0050f, .0024f, Lip, Turn: 42)],
        ["Full"] = [new(.0060f, -.0606f, .0086f, .0036f, 0xB9625A, Turn: -10),
            new(0, -.0664f, .0112f, .0044f, 0xC9736A, .0034f, IsAlone: true)],
        ["Smirk"] = [new(-.0050f, -.0640f, .0125f, .0027f, Lip, Turn: 3, IsAlone: true),
            new(.0100f, -.0617f, .0088f, .0029f, Lip, Turn: 20, IsAlone: true)],
        ["Small"] = [new(.0052f, -.0632f, .0066f, .0032f, 0xB9625A, Turn: 16)],
    };

    /// <summary>
    /// The slot of hair makes brows follow the hair instead of the skin, and FaceMaker gives them a
    /// matte surface for it.
    /// </summary>
    static Dab Hair(float x, float y, float width, float height, float turn) =>
        new(x, y, width, height, Brow, .0055f, turn, Wardrobe.Slot.Hair);

    /// <summary>Returns open eyes with a dark edge. A white one would look like a stare.</summary>
    static Dab[] Open(int iris) =>
    [
        new(.041f, -.008f, .0138f, .0176f, Dark), new(.041f, -.0098f, .0106f, .0136f, iris, .0044f),
            new(.041f, -.0090f, .0060f, .0080f, Dark, .0052f), .. Glints(-.002f, .0062f),
    ];

    /// <summary>Returns the highlights of both eyes. They come from one lamp, so they aren't mirrored.</summary>
    static Dab[] Glints(float y, float lift = .0055f) =>
        [new(.045f, y, .0039f, .0050f, White, lift, IsAlone: true), new(-.037f, y, .0039f, .0050f, White, lift, IsAlone: true)];
}
