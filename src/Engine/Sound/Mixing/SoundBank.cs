using Engine.Assets;

namespace Engine.Sound.Mixing;

/// <summary>Defines sounds and events, as written by designers. Names aren't case-sensitive.</summary>
public sealed class SoundBank : DataAsset
{
    /// <summary>The buses, each with the bus into which it is mixed. The main bus has none.</summary>
    public Dictionary<string, string> Buses { get; private set; } = [];

    /// <summary>Gain of buses in decibels.</summary>
    public Dictionary<string, float> Levels { get; private set; } = [];

    /// <summary>Parameters from 0 to 100 with which the player sets the volume of a bus.</summary>
    public Dictionary<string, string> Volumes { get; private set; } = [];

    /// <summary>Initial values of parameters. The default is 0.</summary>
    public Dictionary<string, float> Parameters { get; private set; } = [];

    /// <summary>Effects of states, named "Group-State", on buses: X is a factor for the volume, Y the share of high frequencies.</summary>
    public Dictionary<string, Dictionary<string, Vector2>> States { get; private set; } = [];

    /// <summary>
    /// For each bus, the buses that are lowered while it is audible, with their remaining volume as a factor. Used to lower music during
    /// speech.
    /// </summary>
    public Dictionary<string, Dictionary<string, float>> Yields { get; private set; } = [];

    public Dictionary<string, SoundDesign> Sounds { get; private set; } = [];

    public Dictionary<string, MusicPiece> Pieces { get; private set; } = [];

    /// <summary>The actions of each event, see <see cref="SoundAction.TryParse"/>. Each sound is also an event that plays it.</summary>
    public Dictionary<string, string[]> Events { get; private set; } = [];
}
