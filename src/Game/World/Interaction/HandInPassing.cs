using Veyra.Base.Authored;

namespace Veyra.World.Interaction;

/// <summary>Plays a short hand movement, such as pressing a button or picking something up, while the legs keep moving.</summary>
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
