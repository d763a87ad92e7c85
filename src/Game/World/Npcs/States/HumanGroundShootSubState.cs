using Veyra.Base.Authored;
using Veyra.Protocol;

namespace Veyra.World.Npcs;

/// <summary>The NPC has been thrown to the ground and shoots from there. The arms are placed by the gun's component.</summary>
public sealed class HumanGroundShootSubState : HumanSubState
{
    const string Aim = "Animation/Transitions/Npc/Male/GroundPosture/anim_npc_male_aim_ground.asset";

    public override bool IsDown => true;

    public override bool CanShoot => true;

    /// <summary>Returns true while the server lets the NPC aim.</summary>
    internal static bool IsOrdered(MonsterController npc) => npc.Data?.ServerAnimStateData is { IsAim: true };

    public override void OnEnter()
    {
        base.OnEnter();
        Animation.PlayWithAssetPath(Aim, AnimLayers.Base);
    }

    public override void OnUpdate(float deltaTime)
    {
        if (!IsOrdered(Owner))
            Fsm.ChangeState<HumanGroundIdleSubState>();
    }
}
