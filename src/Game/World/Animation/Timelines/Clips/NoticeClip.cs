using Engine.Animation;

namespace Veyra.World.Animation;

/// <summary>Raises an event on the bound body once each time the clip plays.</summary>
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
