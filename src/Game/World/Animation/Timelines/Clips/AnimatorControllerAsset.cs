using Engine.Animation;

namespace Veyra.World.Animation;

/// Takes a body over: what it did ends, and from now on it moves like this, also after the clip.
public sealed class AnimatorControllerAsset : TimelineClipAsset
{
    public Transition? animatorController;

    public override TimelineBehaviour CreateBehaviour(TimelinePlayer player) => new AnimatorControllerClip(animatorController);

    sealed class AnimatorControllerClip(Transition? transition) : TimelineBehaviour
    {
        bool isDone;

        public override void OnClipStart() => isDone = false;

        public override void OnClipFrame(object? bound, float time, float duration, float weight, float deltaTime)
        {
            if (isDone || transition == null || (bound as SceneObject)?.GetInChildren<LayerPlayer>() is not { } body)
                return;
            isDone = true;
            body.Stop();
            body.Play(transition);
        }
    }
}
