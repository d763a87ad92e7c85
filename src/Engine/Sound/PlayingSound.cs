namespace Engine.Sound;

/// A sound that was started. Harmless when it is over: then it does nothing.
public readonly struct PlayingSound
{
    readonly Voice? voice;
    readonly int generation;

    internal PlayingSound(Voice voice) => (this.voice, generation) = (voice, voice.Generation);

    public bool IsPlaying => voice != null && voice.Generation == generation;

    /// Fades out, so that it doesn't click.
    public void Stop(float fadeSeconds = 0.02f)
    {
        if (IsPlaying)
            voice!.FadeOut(fadeSeconds);
    }

    /// Changes how it sounds, as: sound.Change(settings => settings with { Pitch = 1.2f });
    public void Change(Func<SoundSettings, SoundSettings> change)
    {
        if (IsPlaying)
            voice!.Settings = change(voice.Settings);
    }

    public void MoveTo(Vector3 position, Vector3 velocity = default)
    {
        if (IsPlaying)
            voice!.MoveTo(position, velocity);
    }
}
