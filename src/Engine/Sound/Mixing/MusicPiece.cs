namespace Engine.Sound.Mixing;

/// Music of parts that are equally long and begin together. Which of them are heard changes at bar lines.
public sealed class MusicPiece
{
    public string Bus { get; set; } = "Music";

    /// How long a bar is, in seconds.
    public float Bar { get; set; } = 2;

    /// Its clips.
    public string[] Parts { get; set; } = [];

    /// Bars after which parts may fall silent or come back by themselves, so that one doesn't hear the same for hours.
    public int Phrase { get; set; } = 8;

    /// How likely each part is left out of a phrase, from 0 to 1. The first one is always whole.
    public float[] Rests { get; set; } = [];

    /// Phrases for which the whole piece is silent now and then, at least and at most: before that it is heard once or twice through.
    /// Without them it never pauses.
    public int[] Pause { get; set; } = [];

    /// <summary>States in which it may pause, and its parts may rest. When another one comes, all of it goes on at the next bar.</summary>
    public string[] PausesIn { get; set; } = [];

    /// The group of states that chooses how loud the parts are.
    public string By { get; set; } = "Music";

    /// For each state the decibels of each part; null is silent. The first one counts until there is a state.
    public Dictionary<string, float?[]> Mixes { get; private set => field = new(value, StringComparer.OrdinalIgnoreCase); } = [];
}
