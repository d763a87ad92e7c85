namespace Engine.Animation;

/// <summary>Plays animation clips on the bound body.</summary>
public sealed class AnimationTrack : TimelineTrack
{
    public override Type BindingType => typeof(LayerPlayer);
}
