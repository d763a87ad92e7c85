namespace Engine.Sound.Mixing;

/// <summary>
/// A piece of music with parts of equal length that start together. At the start of each bar, parts may be added or removed.
/// </summary>
public sealed class MusicPiece
{
    public string Bus { get; set; } = "Music";

    /// <summary>Length of a bar in seconds.</summary>
    public float Bar { get; set; } = 2;

    /// <summary>Names of the clips.</summary>
    public string[] Parts { get; set; } = [];

    /// <summary>Length of a phrase in bars. After each phrase, parts may be left out or return at random, which adds variety.</summary>
    public int Phrase { get; set; } = 8;

    /// <summary>Probability from 0 to 1 that each part is left out of a phrase. The first phrase is always complete.</summary>
    public float[] Rests { get; set; } = [];

    /// <summary>
    /// Smallest and largest number of phrases for which the piece pauses. Between pauses it is played once or twice. If the list is empty,
    /// it never pauses.
    /// </summary>
    public int[] Pause { get; set; } = [];

    /// <summary>
    /// States in which the piece may pause and parts may be left out. In other states it continues with the next bar, complete.
    /// </summary>
    public string[] PausesIn { get; set; } = [];

    /// <summary>Group of states that selects the volumes of the parts.</summary>
    public string By { get; set; } = "Music";

    /// <summary>Volume of each part in decibels, for each state; null is silent. The first entry is used for unknown states.</summary>
    public Dictionary<string, float?[]> Mixes { get; private set => field = new(value, StringComparer.OrdinalIgnoreCase); } = [];
}
