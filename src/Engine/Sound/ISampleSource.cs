namespace Engine.Sound;

/// Samples that are made or decoded while they play. Asked on a worker, one piece after the other.
public interface ISampleSource
{
    /// 1, or 2 for left and right beside each other.
    int Channels { get; }

    int Rate => SoundFile.Rate;

    /// How long a piece is that is asked for at once. Four of them lie between this and the ear.
    float PieceSeconds => 0.25f;

    /// It comes from somewhere right now: it lies ready, and is heard as soon as possible.
    bool IsLive => false;

    /// How long it lasts, if that is known. Without a device only this ends it.
    float Seconds => float.PositiveInfinity;

    /// Fills as much as there is. None ends the sound.
    int Read(Span<short> samples);
}
