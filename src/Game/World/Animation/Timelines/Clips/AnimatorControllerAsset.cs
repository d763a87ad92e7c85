/*
 * Swaps the animation once per clip start, at the first frame where the bound object has a
 * LayerPlayer; until then each frame tries again.
 */
using Engine.Animation;

namespace Veyra.World.Animation;

/// <summary>Stops all animations of a body and plays another, which continues after the clip.</summary>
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
            // Set before the swap, because repeating it in later frames would restart the
            // animation again and again.
            isDone = true;
            body.Stop();
            body.Play(transition);
        }
    }
}
