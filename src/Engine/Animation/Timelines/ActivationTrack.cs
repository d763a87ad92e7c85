namespace Engine.Animation;

/// <summary>Shows the bound object while one of the track's clips plays.</summary>
public sealed class ActivationTrack : TimelineTrack
{
    public override Type BindingType => typeof(SceneObject);
}
