namespace Engine.Sound.Mixing;

/// What an event can do.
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

    /// Another piece of music, or none.
    Music,
}
