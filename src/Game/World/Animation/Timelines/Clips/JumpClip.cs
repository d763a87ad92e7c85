using Engine.Animation;

namespace Veyra.World.Animation;

/// <summary>Moves the timeline to another time, once each time that the clip is reached.</summary>
sealed class JumpClip(Action jump) : TimelineBehaviour
{
    bool isDone;

    public override void OnClipFrame(object? bound, float time, float duration, float weight, float deltaTime)
    {
        if (isDone)
            return;
        isDone = true;
        jump();
    }

    public override void OnClipEnd() => isDone = false;
}
