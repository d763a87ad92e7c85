namespace Engine.Animation;

/// For components on the object of a LayerPlayer: hears all events of what plays there, by name.
public interface IAnimationEventReceiver
{
    void OnAnimationEvent(string name);
}
