namespace Engine.Animation;

/// What a clip does while it plays. It lives as long as its player plays the timeline, through pauses and jumps.
public abstract class TimelineBehaviour
{
    public virtual void OnClipStart() { }

    /// In each frame: what is bound to the track, if anything, and the clip's own time and length in seconds.
    public virtual void OnClipFrame(object? bound, float time, float duration, float weight, float deltaTime) { }

    /// When it is left, also by a pause, a stop or a jump.
    public virtual void OnClipEnd() { }
}
