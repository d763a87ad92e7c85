namespace Engine.Sound.Mixing;

/// <summary>Settings of a sound in a sound bank.</summary>
public sealed class SoundDesign
{
    public string Bus { get; set; } = "Sounds";

    /// <summary>
    /// Name of the clip, or the common start of its variants: Name_0, Name_1 and so on. The default is the name of the sound. Empty for
    /// generated samples.
    /// </summary>
    public string? Clip { get; set; }

    /// <summary>Group of switches that selects another clip from <see cref="Cases"/>.</summary>
    public string? Switch { get; set; }

    public Dictionary<string, string> Cases { get; private set => field = new(value, StringComparer.OrdinalIgnoreCase); } = [];

    public bool Loop { get; set; }

    /// <summary>If true, the sound has no direction and distance, even if it is posted on an object.</summary>
    public bool Flat { get; set; }

    /// <summary>Volume in decibels.</summary>
    public float Volume { get; set; }

    /// <summary>Random variation of the pitch, in percent.</summary>
    public float Pitch { get; set; }

    /// <summary>Random variation of the volume, in decibels.</summary>
    public float Vary { get; set; }

    /// <summary>Distance in metres within which the sound has its full volume.</summary>
    public float Near { get; set; } = 2;

    /// <summary>Distance in metres beyond which the sound isn't audible.</summary>
    public float Far { get; set; } = 80;

    /// <summary>True for loud sounds that are heard late and muffled from far away.</summary>
    public bool Travels { get; set; }

    public int Priority { get; set; }

    /// <summary>
    /// How often the sound may play at the same time: on one object, and in total. 0 for no limit. A loop that already plays continues.
    /// </summary>
    public int[] Limit { get; set; } = [0, 0];

    /// <summary>Seconds in which the same sound doesn't start again on the same object.</summary>
    public float Rest { get; set; }

    /// <summary>Name of a group of sounds that share their <see cref="Rest"/>, so that only the first of them is played.</summary>
    public string? Family { get; set; }

    /// <summary>Seconds in which a loop fades in.</summary>
    public float Fade { get; set; } = 0.05f;

    /// <summary>Parameters that change the volume, each with a curve that converts its value to a factor.</summary>
    public Dictionary<string, Curve> VolumeBy { get; private set; } = [];

    /// <summary>Parameters that change the pitch, each with a curve that converts its value to a factor.</summary>
    public Dictionary<string, Curve> PitchBy { get; private set; } = [];

    /// <summary>Parameters that change the share of high frequencies, each with a curve that converts its value to a factor.</summary>
    public Dictionary<string, Curve> ClearBy { get; private set; } = [];
}
