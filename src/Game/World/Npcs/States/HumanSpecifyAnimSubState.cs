using Veyra.Config;

namespace Veyra.World.Npcs;

/// A gesture that the server names.
public sealed class HumanSpecifyAnimSubState : HumanSubState
{
    public override bool IsFree => true;

    public override void OnEnter()
    {
        base.OnEnter();
        if (Owner.Data?.ServerAnimStateData is { } told && ConfigLoader.MonsterAnimationMap.TryGetValue(told.AnimId, out var row))
            PlayOnce(row.baseLayer);
        else
            EndIn(0);
    }
}
