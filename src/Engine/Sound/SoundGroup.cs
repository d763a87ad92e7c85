namespace Engine.Sound;

/// <summary>
/// A group of sounds with a common volume, such as music or voices. The settings of the surrounding group are applied too.
/// </summary>
public sealed class SoundGroup(string name, SoundGroup? around = null)
{
    public string Name => name;

    public SoundGroup? Around => around;

    public float Volume { get; set; } = 1;

    /// <summary>Share of high frequencies that is audible, from 0 to 1.</summary>
    public float Clearness { get; set; } = 1;

    internal float WholeVolume => around == null ? Volume : Volume * around.WholeVolume;

    internal float WholeClearness => around == null ? Clearness : Clearness * around.WholeClearness;
}
