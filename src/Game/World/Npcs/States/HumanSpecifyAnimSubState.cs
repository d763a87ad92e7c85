using Veyra.Config;

namespace Veyra.World.Npcs;

/// <summary>The NPC plays the gesture that the server names. A looping gesture ends when the NPC walks or gets another one.</summary>
public sealed class HumanSpecifyAnimSubState : HumanSubState
{
    /// <summary>Animation id of a punch, which can hit the player.</summary>
    const int Swing = 9;

    /// <summary>Animation id of a push, which can hit the player.</summary>
    const int Push = 10;

    bool isLooping;
    int number;
    float untilMeets;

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
        number = told.AnimId;
        untilMeets = number switch { Swing => 0.62f, Push => 0.18f, _ => float.PositiveInfinity };
        PlayOnce(row.baseLayer, isLooping ? float.PositiveInfinity : null);
    }

    /// <summary>
    /// Hits the local player if the blow was meant for them and they are still in reach. Each client checks this for its own player.
    /// </summary>
    void Strike()
    {
        const float reach = 1.35f;
        if (Owner.Data?.MonsterInfo?.Target != DataManager.PlayerEntityId || PlayerManager.Controller.Alive() is not { } player)
            return;
        var way = player.Transform.Position - Owner.Transform.Position;
        if (way.Length() > reach || Vector3.Dot(way, Owner.Transform.Forward) <= 0 || player.FsmComp.CurrentState is RollState)
            return;
        MeleeReactions.Meet(Owner, player, number == Push);
    }

    public override void OnUpdate(float deltaTime)
    {
        if (isLooping && (Owner.Data?.ServerAnimStateData is not { IsAnimLoop: true } || Owner.TransformComp.Speed > 0.4f))
            EndIn(0);
        if (untilMeets > 0 && (untilMeets -= deltaTime) <= 0)
            Strike();
        base.OnUpdate(deltaTime);
    }
}
