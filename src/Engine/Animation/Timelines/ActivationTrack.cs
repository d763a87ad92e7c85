namespace Engine.Animation;

/// Its object is there while one of its clips plays.
public sealed class ActivationTrack : TimelineTrack
{
    public override Type BindingType => typeof(SceneObject);
}
