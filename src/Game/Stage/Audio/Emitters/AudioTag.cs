namespace Veyra.Stage.Audio.Emitters;

/// <summary>Tells sound components what type of object this is.</summary>
public sealed class AudioTag : Component
{
    public AudioTags Tags { get; set; }
}
