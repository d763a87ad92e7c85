using Veyra.Config;

namespace Veyra.World.Npcs;

/// A gesture that the server names. One that goes on does so until he walks or the server names another.
public sealed class HumanSpecifyAnimSubState : HumanSubState
{
    bool isLooping;

    public override bool IsFree => true;

    public override void OnEnter()
    {
        base.OnEnter();
        isLooping = false;
        if (Owner.Data?.ServerAnimStateData is not { } told || !ConfigLoader.MonsterAnimationMap.TryGetValue(told.AnimId, out var row))
        {
            EndIn(0);
            return;
        }
        isLooping = told.IsAnimLoop;
        PlayOnce(row.baseLayer, isLooping ? float.PositiveInfinity : null);
    }

    public override void OnUpdate(float deltaTime)
    {
        if (isLooping && (Owner.Data?.ServerAnimStateData is not { IsAnimLoop: true } || Owner.TransformComp.Speed > 0.4f))
            EndIn(0);
        base.OnUpdate(deltaTime);
    }
}
