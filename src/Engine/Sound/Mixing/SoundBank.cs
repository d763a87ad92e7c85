using Engine.Assets;

namespace Engine.Sound.Mixing;

/// What a designer says about sounds: how each is played, and what happens at which event. Names compare without case.
public sealed class SoundBank : DataAsset
{
    /// Each bus and the one that it flows into; the last one names none.
    public Dictionary<string, string> Buses { get; private set; } = [];

    /// Decibels by which a bus is louder than its sounds were made.
    public Dictionary<string, float> Levels { get; private set; } = [];

    /// Parameters from 0 to 100 by which the player sets the loudness of a bus.
    public Dictionary<string, string> Volumes { get; private set; } = [];

    /// Where each parameter stands until somebody sets it. Without a line here it is 0.
    public Dictionary<string, float> Parameters { get; private set; } = [];

    /// "Group-State", and what it does to buses: their loudness, and the share of high tones that comes through.
    public Dictionary<string, Dictionary<string, Vector2>> States { get; private set; } = [];

    /// While something of the first bus is heard, the others are only so loud, as a factor: music makes room for speech.
    public Dictionary<string, Dictionary<string, float>> Yields { get; private set; } = [];

    public Dictionary<string, SoundDesign> Sounds { get; private set; } = [];

    public Dictionary<string, MusicPiece> Pieces { get; private set; } = [];

    /// What is done at each event, one after the other; SoundAction tells the words. A sound is an event by itself, and plays.
    public Dictionary<string, string[]> Events { get; private set; } = [];
}
