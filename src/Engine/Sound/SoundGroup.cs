namespace Engine.Sound;

/// Sounds that grow loud and soft together, such as music or voices. What the group around it does holds for it as well.
public sealed class SoundGroup(string name, SoundGroup? around = null)
{
    public string Name => name;

    public SoundGroup? Around => around;

    public float Volume { get; set; } = 1;

    /// The share of high tones that comes through.
    public float Clearness { get; set; } = 1;

    internal float WholeVolume => around == null ? Volume : Volume * around.WholeVolume;

    internal float WholeClearness => around == null ? Clearness : Clearness * around.WholeClearness;
}
