namespace Engine.Sound.Mixing;

/// How a sound is played.
public sealed class SoundDesign
{
    public string Bus { get; set; } = "Sounds";

    /// The clip, or the start of the names of its takes: Name_0, Name_1 and so on. Without it the name of the sound; empty for
    /// live samples.
    public string? Clip { get; set; }

    /// The group of switches that chooses another clip.
    public string? Switch { get; set; }

    public Dictionary<string, string> Cases { get; private set => field = new(value, StringComparer.OrdinalIgnoreCase); } = [];

    public bool Loop { get; set; }

    /// Heard as it is, from nowhere, even if it is posted on a thing.
    public bool Flat { get; set; }

    /// In decibels.
    public float Volume { get; set; }

    /// It varies by so many percent, so that no two are alike.
    public float Pitch { get; set; }

    /// And by so many decibels.
    public float Vary { get; set; }

    /// Metres within which it is as loud as it can be.
    public float Near { get; set; } = 2;

    /// Metres beyond which nobody hears it.
    public float Far { get; set; } = 80;

    /// It is loud enough to be heard late and dark from far away.
    public bool Travels { get; set; }

    public int Priority { get; set; }

    /// How many may sound on one thing, and on all together; 0 is any number. A loop that sounds already just goes on.
    public int[] Limit { get; set; } = [0, 0];

    /// Seconds in which the same, on the same thing, isn't begun again.
    public float Rest { get; set; }

    /// Sounds of one family rest for each other: what has answered first is enough.
    public string? Family { get; set; }

    /// Seconds in which a loop grows, and in which it dies away when it is stopped.
    public float Fade { get; set; } = 0.05f;

    /// Parameters that change its loudness (as a factor), its pitch and the share of high tones that comes through.
    public Dictionary<string, Curve> VolumeBy { get; private set; } = [];

    public Dictionary<string, Curve> PitchBy { get; private set; } = [];

    public Dictionary<string, Curve> ClearBy { get; private set; } = [];
}
