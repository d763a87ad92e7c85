namespace Veyra.Stage.Audio.Emitters;

/// Says to sound components what this thing is.
public sealed class AudioTag : Component
{
    public AudioTags Tags { get; set; }
}
