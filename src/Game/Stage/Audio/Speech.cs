using Engine.Sound.Mixing;
using SceneObject = Engine.SceneObject;

namespace Veyra.Stage.Audio;

/// <summary>
/// The voice of a character whose text is shown. Recordings are played one after another until the text ends, with a pitch typical of the
/// character.
/// </summary>
public sealed class Speech
{
    /// <summary>Minimum time in seconds that must be left for another recording to start.</summary>
    const double Rest = 0.5;

    internal const string Pitch = "Voice_Pitch";

    readonly string sound;
    readonly double end;
    readonly SceneObject mouth;
    readonly bool isFromNowhere;
    bool isOver;

    /// <param name="sound">Name of the sound event that plays a recording.</param>
    /// <param name="speaker">Name of the speaker. It determines the pitch.</param>
    /// <param name="seconds">Seconds for which the text is shown.</param>
    /// <param name="on">The speaker's object, or null for a voice without a position, as on the phone.</param>
    public Speech(string sound, string speaker, double seconds, SceneObject? on = null)
    {
        this.sound = sound;
        end = Time.UnscaledNow + seconds;
        isFromNowhere = on == null;
        mouth = on ?? new SceneObject("Voice");
        Mixer.SetParameter(Pitch, PitchOf(speaker), mouth);
        Next();
    }

    /// <summary>Stops the voice. Can be called more than once.</summary>
    public void Stop()
    {
        if (isOver)
            return;
        isOver = true;
        Mixer.Stop(sound, mouth);
        if (isFromNowhere)
            mouth.Destroy();
    }

    /// <summary>Returns the pitch factor of a speaker. It differs from 1 by two semitones at most.</summary>
    internal static float PitchOf(string speaker)
    {
        var sum = speaker.Aggregate(7u, static (sum, letter) => sum * 31 + letter);
        return 0.89f + 0.23f * (float)(sum * 0.618034 % 1);
    }

    void Next()
    {
        if (isOver)
            return;
        // A sound that can't be played ends at once, so continuing would start it again in each frame.
        if (end - Time.UnscaledNow < Rest || !AudioManager.IsReady || !Mixer.IsPlaying(Mixer.Post(sound, mouth, Next)))
            Stop();
    }
}
