namespace Engine.Animation;

/// <summary>A sequence of clips that affect the same object. Where clips overlap, they blend.</summary>
public abstract class TimelineTrack
{
    public string Name = "";
    public TimelineClip[] Clips = [];

    /// <summary>Type of the objects that can be bound to the track; null for tracks that need none.</summary>
    public virtual Type? BindingType => null;
}
