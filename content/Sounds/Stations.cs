/*
 * Holds music as data and hands it out in two forms. Each Station is built from a name, a number
 * and two lists of groups of notes, and its initializer then sets patterns, voices and levels. The
 * array all and the separate field alarm are the only state, and neither field is assigned again
 * after the class is initialized. OnAir passes on the stations of the array, while All takes the
 * Sound of each of them and adds that of the alarm. So the alarm is available as a sound, but
 * whoever goes through the stations doesn't meet it.
 */
namespace Soundscape;

/// <summary>
/// The stations of the car radio. Their lengths are also in the table AudioRadio, so that all listeners hear the same moment.
/// </summary>
static class Stations
{
    /// <summary>
    /// The entries share a shape that a new one should keep. Both lists have four groups of four
    /// rising numbers, the first of a group between 34 and 47 and the others between 48 and 69.
    /// Each pattern written here has sixteen characters: Bass uses the digits 0 to 2, the other
    /// patterns x and o, and a dot fills the remaining places. A property that an entry leaves out
    /// keeps the value Station itself gives it, so leaving out Kick need not mean silence.
    /// Quiet_Hours therefore spells out sixteen dots for Kick, Snare and Hat.
    /// </summary>
    static readonly Station[] all =
    [
        new("Bay_Drive", 104, [[38, 57, 62, 65], [34, 58, 62, 65], [41, 57, 60, 65], [36, 55, 60, 64]],
            [[41, 57, 60, 65], [36, 55, 60, 64], [38, 57, 62, 65], [34, 58, 62, 65]])
            { Bass = "0.0.0.0.0.0.0.0.", Player = Voice.Pad, Singer = Voice.Brass, Chatter = 0.35f },
        new("Night_Shift", 76, [[38, 60, 65, 69], [43, 59, 65, 69], [36, 59, 64, 67], [45, 60, 64, 67]],
            [[41, 60, 64, 69], [40, 59, 62, 67], [38, 60, 65, 69], [43, 59, 65, 69]])
        {
            Kick = "x......x..x.....", Hat = "x.x.x.x.x.x.x.xo", Bass = "0.....0..2......", Comp = "x.....o.........",
            Player = Voice.Keys, Singer = Voice.Bell, Swing = 0.3f, Chatter = 0.3f, Drums = 0.7f,
        },
        new("Marigold", 122, [[45, 60, 64, 69], [41, 60, 65, 69], [36, 60, 64, 67], [43, 59, 62, 67]],
            [[41, 60, 65, 69], [43, 59, 62, 67], [45, 60, 64, 69], [36, 60, 64, 67]])
        {
            Keys = [0, 5, -2], Hat = "..x...x...x...x.", Bass = "0..0..1.0..0..2.", Comp = "..x..x....x..x..", Player = Voice.Keys,
            Singer = Voice.Brass, Chatter = 0.3f,
        },
        new("Old_Town", 148, [[38, 60, 65, 69], [43, 59, 65, 69], [36, 59, 64, 67], [45, 61, 64, 67]],
            [[41, 60, 64, 69], [42, 60, 63, 69], [36, 60, 64, 67], [45, 61, 64, 67]])
        {
            Keys = [0, 5, -2], Kick = "o...o...o...o...", Snare = "............o...", Hat = "x...x.x.x...x.x.", Bass = "0...1...2...1...",
            Comp = "......x.......o.", Player = Voice.Keys, Singer = Voice.Brass, Swing = 0.35f, Chatter = 0.45f, Drums = 0.6f,
        },
        new("Harbour_Dub", 72, [[45, 57, 60, 64], [38, 57, 62, 65], [45, 57, 60, 64], [43, 59, 62, 67]],
            [[41, 57, 60, 65], [43, 59, 62, 67], [45, 57, 60, 64], [40, 55, 59, 64]])
        {
            Kick = "........x.......", Snare = "........o.......", Bass = "0..0..1.2...1...", Comp = "....x.......x...",
            Player = Voice.Organ, Singer = Voice.Bell, Chatter = 0.2f, Low = 1.2f,
        },
        new("Copper_String", 96, [[43, 59, 62, 67], [40, 59, 64, 67], [36, 60, 64, 67], [38, 57, 62, 66]],
            [[36, 60, 64, 67], [38, 57, 62, 66], [43, 59, 62, 67], [40, 59, 64, 67]])
        {
            Kick = "x.......x.......", Snare = "................", Hat = "....o.......o...", Bass = "0.......1.......",
            Comp = "x..ox.o.x..ox.o.", Player = Voice.String, Singer = Voice.String, Chatter = 0.35f, Drums = 0.5f,
        },
        new("Pixel_Arcade", 140, [[36, 60, 64, 67], [43, 59, 62, 67], [45, 60, 64, 69], [41, 60, 65, 69]],
            [[41, 60, 65, 69], [43, 59, 62, 67], [40, 59, 64, 67], [45, 60, 64, 69]])
        {
            Keys = [0, 5, -2], Bass = "0.1.0.1.0.1.0.1.", Comp = "x.o.x.o.x.o.x.o.", Player = Voice.Square, Singer = Voice.Square,
            Chatter = 0.6f, Drums = 0.7f,
        },
        new("Salt_and_Lime", 108, [[45, 60, 64, 69], [38, 57, 62, 65], [40, 59, 62, 68], [45, 60, 64, 69]],
            [[41, 57, 60, 65], [43, 59, 62, 67], [36, 60, 64, 67], [40, 59, 62, 68]])
        {
            Kick = "x...x...x...x...", Snare = "...x..x....x..x.", Hat = "xoxoxoxoxoxoxoxo", Bass = "0.....1.2.......",
            Comp = "x..x..x...x.x...", Player = Voice.Keys, Singer = Voice.Brass, Chatter = 0.35f,
        },
        new("Deep_Line", 128, [[38, 57, 62, 65], [38, 57, 62, 65], [36, 55, 60, 63], [38, 57, 62, 65]],
            [[43, 58, 62, 67], [38, 57, 62, 65], [34, 58, 62, 65], [36, 55, 60, 64]])
        {
            Keys = [0, 5, -2], Snare = "....o.......o...", Hat = "..x...x...x...xo", Bass = "..0...0...0...0.",
            Comp = "...x......x.....", Player = Voice.Organ, Singer = Voice.Bell, Chatter = 0.15f, Low = 1.1f,
        },
        new("Quiet_Hours", 60, [[38, 57, 62, 66], [43, 59, 62, 66], [40, 59, 62, 67], [45, 57, 61, 64]],
            [[43, 59, 62, 66], [45, 57, 61, 64], [42, 57, 61, 64], [47, 57, 62, 66]])
        {
            Kick = "................", Snare = "................", Hat = "................", Bass = "0...............",
            Player = Voice.Pad, Singer = Voice.Bell, Chatter = 0.22f,
        },
        new("Block_Party", 92, [[40, 59, 64, 67], [36, 60, 64, 67], [45, 60, 64, 69], [47, 59, 63, 66]],
            [[45, 60, 64, 69], [40, 59, 64, 67], [36, 60, 64, 67], [47, 59, 63, 66]])
        {
            Kick = "x..x..x...x.....", Hat = "xox.xoxxxox.xoxo", Bass = "0..0..0...2.....", Comp = "x.......o.......",
            Player = Voice.Brass, Singer = Voice.Keys, Chatter = 0.3f, Low = 1.1f,
        },
        new("Engine_Room", 132, [[40, 52, 59, 64], [43, 55, 62, 67], [45, 57, 64, 69], [38, 50, 57, 62]],
            [[36, 48, 55, 60], [38, 50, 57, 62], [40, 52, 59, 64], [43, 55, 62, 67]])
        {
            Keys = [0, 5, -2], Kick = "x.....x.x.......", Hat = "x.x.x.x.x.x.x.x.", Bass = "0.0.0.0.0.0.0.0.",
            Comp = "x.x.xx.xx.x.xx.x", Player = Voice.String, Singer = Voice.Brass, Chatter = 0.25f,
        },
    ];

    /// <summary>The music of loot runs after the alarm, while guards are coming.</summary>
    static readonly Station alarm = new("Alarm", 126, [[40, 55, 59, 64], [41, 57, 60, 65], [40, 55, 59, 64], [39, 54, 59, 63]],
        [[45, 57, 60, 64], [41, 57, 60, 65], [43, 58, 62, 67], [47, 57, 63, 66]])
    {
        Kick = "x..x..x.x..x..x.", Snare = "....x..o....x.oo", Hat = "xooxooxoxooxooxo", Bass = "0.00.00.0.00.01.",
        Comp = "x..x......x.....",
        Player = Voice.Brass, Singer = Voice.String, Chatter = 0.15f, Keys = [0],
    };

    /// <summary>
    /// Returns the array itself, in the order written above, without the alarm. An entry added to
    /// the array appears here and in All without any further change.
    /// </summary>
    internal static IEnumerable<Station> OnAir => all;

    /// <summary>
    /// Collects the sounds at each access, so a caller that needs the list several times should
    /// keep it. The alarm's sound comes last and is renamed on a copy made by "with", which leaves
    /// alarm.Sound as it was. The new name is fixed here and doesn't follow the name "Alarm" in the
    /// field, so changing one doesn't change the other.
    /// </summary>
    internal static IEnumerable<Sound> All =>
        [.. all.Select(static station => station.Sound), alarm.Sound with { Name = "Music/Alarm" }];
}
