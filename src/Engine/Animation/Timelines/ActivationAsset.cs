/*
 * Activates the bound scene object on the first clip frame that has one, and deactivates it at the
 * clip's end, even if it was active before.
 */
namespace Engine.Animation;

public sealed class ActivationAsset : TimelineClipAsset
{
    public override TimelineBehaviour CreateBehaviour(TimelinePlayer player) => new Presence();

    sealed class Presence : TimelineBehaviour
    {
        SceneObject? shown;

        public override void OnClipFrame(object? bound, float time, float duration, float weight, float deltaTime)
        {
            if (shown != null || bound is not SceneObject target)
                return;
            shown = target;
            target.IsActive = true;
        }

        public override void OnClipEnd()
        {
            if (shown.Alive() is { } target)
                target.IsActive = false;
            // The same behaviour runs again after a pause or loop, and OnClipFrame only activates
            // while this is null.
            shown = null;
        }
    }
}
