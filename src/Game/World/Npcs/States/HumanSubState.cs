using Engine.Animation;
using Veyra.Base.Authored;
using Key = Veyra.Config.ConfigEnum.NpcTransitionKey;

namespace Veyra.World.Npcs;

/// <summary>Base of an NPC's states. A state with a one-time animation ends by itself, even if the animation is missing.</summary>
public abstract class HumanSubState : FsmState<MonsterController>
{
    /// <summary>Seconds after which a state with a missing animation ends.</summary>
    const float Missing = 3;

    float left;

    /// <summary>True if the NPC can be startled, bumped into and spoken to.</summary>
    public virtual bool IsFree => false;

    /// <summary>True if the NPC lies on the ground.</summary>
    public virtual bool IsDown => false;

    /// <summary>True if the NPC can use a gun.</summary>
    public virtual bool CanShoot => !IsDown;

    /// <summary>True if the state or a vehicle sets the position, instead of the synchronised pose.</summary>
    public virtual bool IsCarried => false;

    protected UnifyAnimationComp Animation => Owner.UnifyAnimationComp;

    public override void OnEnter() => left = float.PositiveInfinity;

    public override void OnUpdate(float deltaTime)
    {
        left -= deltaTime;
        if (left <= 0)
            End();
    }

    protected PlayState? PlayOnce(Key key, float? seconds = null) => Await(Animation.Play(key, AnimLayers.Base), seconds);

    protected PlayState? PlayOnce(string path, float? seconds = null)
    {
        var state = Animation.PlayWithAssetPath(path, AnimLayers.Base);
        state?.NormalizedTime = 0;
        return Await(state, seconds);
    }

    /// <summary>Called when the state's time is over. Returns to the standing state by default.</summary>
    protected virtual void End() => Fsm.ChangeState<HumanMoveSubState>();

    protected void EndIn(float seconds) => left = seconds;

    PlayState? Await(PlayState? state, float? seconds)
    {
        left = seconds ?? (state is { Length: > 0, Speed: not 0 } ? state.Length / MathF.Abs(state.Speed) : Missing);
        return state;
    }
}
