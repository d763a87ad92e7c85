namespace Veyra.World.Peds;

/// Somebody has pushed him, from the front unless his game says otherwise.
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
