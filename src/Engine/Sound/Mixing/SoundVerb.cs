namespace Engine.Sound.Mixing;

/// <summary>The actions of a sound event.</summary>
public enum SoundVerb
{
    Play,
    Stop,
    Pause,
    Resume,
    StopBus,
    PauseBus,
    ResumeBus,
    Mute,
    Unmute,
    State,
    Switch,
    Set,

    /// <summary>Plays another piece of music, or ends the music.</summary>
    Music,
}
