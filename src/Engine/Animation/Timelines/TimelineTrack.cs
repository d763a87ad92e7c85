namespace Engine.Animation;

/// Clips that act on the same object, one after another or blending where they overlap.
public abstract class TimelineTrack
{
    public string Name = "";
    public TimelineClip[] Clips = [];

    /// What can be bound to it; null for tracks that need nobody.
    public virtual Type? BindingType => null;
}
