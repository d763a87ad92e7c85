namespace Engine.Animation;

public enum TimelineEnd
{
    /// <summary>The timeline stops.</summary>
    None,

    /// <summary>The timeline keeps its last frame.</summary>
    Hold,

    Loop,
}
