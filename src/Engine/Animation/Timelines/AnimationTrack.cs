namespace Engine.Animation;

/// Moves the bones of a body.
public sealed class AnimationTrack : TimelineTrack
{
    public override Type BindingType => typeof(LayerPlayer);
}
