using Engine.Animation;

namespace Veyra.World.Animation;

/// Tells the body of whoever is bound that something has happened, once for each time that the clip plays.
sealed class NoticeClip(Action<AnimationEvents> tell) : TimelineBehaviour
{
    bool isTold;

    public override void OnClipFrame(object? bound, float time, float duration, float weight, float deltaTime)
    {
        if (isTold || (bound as SceneObject)?.GetInChildren<AnimationEvents>(true) is not { } events)
            return;
        isTold = true;
        tell(events);
    }

    public override void OnClipEnd() => isTold = false;
}
