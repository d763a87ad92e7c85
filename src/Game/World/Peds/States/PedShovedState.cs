namespace Veyra.World.Peds;

/// <summary>Another player was pushed: from the front, unless the reported sub-state says otherwise.</summary>
public sealed class PedShovedState : PedOnceState
{
    const string Front = "Animation/Transitions/Player/Shove/anim_chr_shoved_front.asset",
        Back = "Animation/Transitions/Player/Shove/anim_chr_shoved_back.asset";

    public override void OnEnter() => Begin(Animation.PlayFromStart(Front));

    public override void UpdateSubState(int subStateId)
    {
        if (subStateId == (int)ShovedDirection.Back)
            Begin(Animation.PlayFromStart(Back));
    }
}
