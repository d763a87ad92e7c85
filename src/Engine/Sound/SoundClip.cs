namespace Engine.Sound;

/// A sound that can be played. Short ones are decoded whole when they are first heard, long ones piece by piece.
public sealed class SoundClip
{
    const int LongestWhole = SoundFile.Rate * 12;

    internal SoundClip(string name, int channels, int length, int skipped, byte[] packets) =>
        (Name, Channels, Length, Skipped, Packets) = (name, channels, length, skipped, packets);

    public string Name { get; }

    public int Channels { get; }

    /// In seconds.
    public float Duration => (float)Length / SoundFile.Rate;

    /// In samples of one channel.
    internal int Length { get; }

    /// Silence that the encoder put in front.
    internal int Skipped { get; }

    internal byte[] Packets { get; }

    internal bool IsStreamed => Length > LongestWhole;

    /// The device's buffer with the whole sound; 0 until then.
    internal uint Buffer { get; set; }
}
