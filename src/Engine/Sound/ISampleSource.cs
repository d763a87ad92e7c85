namespace Engine.Sound;

/// <summary>Provides samples that are generated or decoded during playback. Called on a worker thread, one piece at a time.</summary>
public interface ISampleSource
{
    /// <summary>Number of channels: 1, or 2 for interleaved stereo.</summary>
    int Channels { get; }

    int Rate => SoundFile.Rate;

    /// <summary>Length of each requested piece in seconds. Up to four pieces are buffered before they are heard.</summary>
    float PieceSeconds => 0.25f;

    /// <summary>True for a live source, such as a voice. Its samples are already available and are played as soon as possible.</summary>
    bool IsLive => false;

    /// <summary>Duration in seconds, if known. Without a sound device, the sound ends after this time.</summary>
    float Seconds => float.PositiveInfinity;

    /// <summary>Fills the buffer as far as possible and returns the number of samples. 0 ends the sound.</summary>
    int Read(Span<short> samples);
}
