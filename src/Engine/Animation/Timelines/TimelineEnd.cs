namespace Engine.Animation;

public enum TimelineEnd
{
    /// It stops.
    None,

    /// Its last frame stays.
    Hold,

    Loop,
}
