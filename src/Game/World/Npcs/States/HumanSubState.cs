using Engine.Animation;
using Veyra.Base.Authored;
using Key = Veyra.Config.ConfigEnum.NpcTransitionKey;

namespace Veyra.World.Npcs;

/// Something that he does with his body. What plays once ends by itself, also when its movement is missing.
public abstract class HumanSubState : FsmState<MonsterController>
{
    /// Seconds that a movement takes which isn't there.
    const float Missing = 3;

    float left;

    /// He can be startled, bumped into and spoken to.
    public virtual bool IsFree => false;

    /// He lies on the ground.
    public virtual bool IsDown => false;

    /// Something else says where he is.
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

    /// What comes after it.
    protected virtual void End() => Fsm.ChangeState<HumanMoveSubState>();

    protected void EndIn(float seconds) => left = seconds;

    PlayState? Await(PlayState? state, float? seconds)
    {
        left = seconds ?? (state is { Length: > 0, Speed: not 0 } ? state.Length / MathF.Abs(state.Speed) : Missing);
        return state;
    }
}
