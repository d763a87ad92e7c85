using Engine.Sound.Mixing;
using SceneObject = Engine.SceneObject;

namespace Veyra.Stage.Audio;

/// <summary>Somebody speaks to the player: recordings follow each other until his text is over, at a pitch of his own.</summary>
public sealed class Speech
{
    /// Seconds of text that are too few for another recording.
    const double Rest = 0.5;

    internal const string Pitch = "Voice_Pitch";

    readonly string sound;
    readonly double end;
    readonly SceneObject mouth;
    readonly bool isFromNowhere;
    bool isOver;

    /// <param name="sound">The event that plays a recording.</param>
    /// <param name="speaker">His name: the same person always has the same pitch.</param>
    /// <param name="seconds">How long his text is shown.</param>
    /// <param name="on">Where he is heard; null for a voice from nowhere, as on the phone.</param>
    public Speech(string sound, string speaker, double seconds, SceneObject? on = null)
    {
        this.sound = sound;
        end = Time.UnscaledNow + seconds;
        isFromNowhere = on == null;
        mouth = on ?? new SceneObject("Voice");
        Mixer.SetParameter(Pitch, PitchOf(speaker), mouth);
        Next();
    }

    /// <summary>He falls silent. A second time does nothing.</summary>
    public void Stop()
    {
        if (isOver)
            return;
        isOver = true;
        Mixer.Stop(sound, mouth);
        if (isFromNowhere)
            mouth.Destroy();
    }

    /// Two semitones up or down at most.
    internal static float PitchOf(string speaker)
    {
        var sum = speaker.Aggregate(7u, static (sum, letter) => sum * 31 + letter);
        return 0.89f + 0.23f * (float)(sum * 0.618034 % 1);
    }

    void Next()
    {
        if (isOver)
            return;
        // A sound that can't be played would end in each frame anew.
        if (end - Time.UnscaledNow < Rest || !AudioManager.IsReady || !Mixer.IsPlaying(Mixer.Post(sound, mouth, Next)))
            Stop();
    }
}
