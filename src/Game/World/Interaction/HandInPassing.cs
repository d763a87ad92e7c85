using Veyra.Base.Authored;

namespace Veyra.World.Interaction;

/// A hand presses something, or picks it up, while the legs go on.
public static class HandInPassing
{
    public const string Press = "Animation/Transitions/Player/Interact/anim_chr_use_press.asset",
        PickUp = "Animation/Transitions/Player/Interact/anim_chr_use_pickup.asset";

    public static void Show(AnimationComp animation, string movement, Action? atEnd = null)
    {
        animation.ForceSetLayerWeight(AnimLayers.AdditiveBodyExtra, 1);
        if (animation.Play(movement, AnimLayers.AdditiveBodyExtra) is not { } state)
        {
            atEnd?.Invoke();
            return;
        }
        state.NormalizedTime = 0;
        animation.SetTransitionEndEvent(movement, () =>
        {
            animation.Stop(AnimLayers.AdditiveBodyExtra);
            atEnd?.Invoke();
        });
    }
}
