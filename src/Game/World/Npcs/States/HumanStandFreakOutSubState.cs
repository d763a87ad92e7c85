using Veyra.Config;

namespace Veyra.World.Npcs;

/// <summary>The NPC is startled by a shot or another noise.</summary>
public sealed class HumanStandFreakOutSubState : HumanReflexSubState
{
    const int Fright = 170;

    public override void OnEnter()
    {
        base.OnEnter();
        if (ConfigLoader.MonsterAnimationMap.TryGetValue(Fright, out var row))
            PlayOnce(row.baseLayer);
        else
            EndIn(0);
    }
}
