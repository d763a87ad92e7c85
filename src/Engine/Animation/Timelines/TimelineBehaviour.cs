namespace Engine.Animation;

/// <summary>Behaviour of a clip while a timeline plays. The player keeps the same object through pauses and jumps.</summary>
public abstract class TimelineBehaviour
{
    public virtual void OnClipStart() { }

    /// <summary>
    /// Called once per frame with the object that is bound to the track, if any, and the clip's own time and length in seconds.
    /// </summary>
    public virtual void OnClipFrame(object? bound, float time, float duration, float weight, float deltaTime) { }

    /// <summary>Called when the clip ends, and also when it is interrupted by a pause, a stop or a jump.</summary>
    public virtual void OnClipEnd() { }
}
