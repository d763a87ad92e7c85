using Veyra.Base.Authored;
using Veyra.Config;
using Key = Veyra.Config.ConfigEnum.NpcTransitionKey;

namespace Veyra.World.Npcs;

/// <summary>The NPC stands, walks or runs, depending on its actual speed. At its usual place it plays its own idle animation.</summary>
public sealed class HumanMoveSubState : HumanSubState
{
    /// <summary>Speed in metres per second below which the NPC stands.</summary>
    const float Still = 0.15f;

    /// <summary>Walking speed in metres per second.</summary>
    const float Walk = 1.4f;

    /// <summary>Running speed in metres per second.</summary>
    const float Run = 4;

    bool isAtRest;

    public override bool IsFree => true;

    public override void OnEnter()
    {
        base.OnEnter();
        isAtRest = Owner.SyncStateComp.IsAtRest;
        Play();
    }

    public override void OnUpdate(float deltaTime)
    {
        var speed = Owner.TransformComp.Speed;
        // A looping gesture continues after an interruption.
        if (speed < Still && Owner.Data?.ServerAnimStateData is { IsAnimLoop: true } told
            && ConfigLoader.MonsterAnimationMap.ContainsKey(told.AnimId))
        {
            Fsm.ChangeState<HumanSpecifyAnimSubState>();
            return;
        }
        var rests = Owner.SyncStateComp.IsAtRest && speed < (isAtRest ? 2 * Still : Still);
        if (rests != isAtRest)
        {
            isAtRest = rests;
            Play();
        }
        if (!isAtRest)
            Animation.SetParameter(Key.Move, new Vector2(speed < Still ? 0 : speed < Walk ? speed / Walk * 0.5f
                : MathF.Min(0.5f + (speed - Walk) / (Run - Walk) * 0.5f, 1), 0));
    }

    void Play() => Animation.Play(isAtRest ? Key.SpecialIdle : Key.Move, AnimLayers.Base);
}
