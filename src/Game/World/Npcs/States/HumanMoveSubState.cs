using Veyra.Base.Authored;
using Veyra.Config;
using Key = Veyra.Config.ConfigEnum.NpcTransitionKey;

namespace Veyra.World.Npcs;

/// Stands, walks or runs, as fast as he is seen to. Who has a place where he spends his days stands or sits there in his own way.
public sealed class HumanMoveSubState : HumanSubState
{
    /// Metres a second at which one walks and runs; below the first nobody moves his legs.
    const float Still = 0.15f, Walk = 1.4f, Run = 4;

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
        // What he was doing goes on after a stagger or a few steps.
        if (speed < Still && Owner.Data?.ServerAnimStateData is { IsAnimLoop: true } told && ConfigLoader.MonsterAnimationMap.ContainsKey(told.AnimId))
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
