using Key = Veyra.Config.ConfigEnum.NpcTransitionKey;

namespace Veyra.World.Npcs;

/// Out of the way of a car or of somebody who runs: before a fast car he throws himself aside, and gets up again.
public sealed class HumanDodgeSubState : HumanReflexSubState
{
    bool isFlat;

    /// Where to, in metres.
    public Vector3 Way { get; set; }

    public bool IsFast { get; set; }

    public override bool IsDown => isFlat;

    public override void OnEnter()
    {
        base.OnEnter();
        isFlat = IsFast;
        Face(IsFast ? Way : -Way);
        Carry(Way, IsFast ? 0.55f : 0.5f);
        PlayOnce(IsFast ? Key.ReactionPounceFront : Key.ReactionWalkBack);
    }

    protected override void End()
    {
        if (!isFlat)
        {
            base.End();
            return;
        }
        isFlat = false;
        PlayOnce(Key.GetUpFront);
    }
}
