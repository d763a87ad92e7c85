namespace Engine.Animation;

/// <summary>
/// Implemented by components that want to receive all animation events of the <see cref="LayerPlayer"/> on the same object.
/// </summary>
public interface IAnimationEventReceiver
{
    void OnAnimationEvent(string name);
}
