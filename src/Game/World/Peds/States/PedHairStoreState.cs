/*
 * Replaces the pace animation that PedBusyState starts with a seated one, so the base call must
 * come first.
 */
namespace Veyra.World.Peds;

/// <summary>Another player sits at the hairdresser's.</summary>
public sealed class PedHairStoreState : PedBusyState
{
    const string Sit = "Animation/Transitions/Player/Interact/anim_chr_sit_idle.asset";

    public override bool IsOnGround => false;

    public override void OnEnter()
    {
        base.OnEnter();
        Animation.Play(Sit);
    }
}
