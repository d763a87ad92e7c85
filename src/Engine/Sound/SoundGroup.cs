namespace Engine.Sound;

/// Sounds that grow loud and soft together, such as music or voices.
public sealed class SoundGroup(string name)
{
    public string Name => name;

    public float Volume { get; set; } = 1;
}
