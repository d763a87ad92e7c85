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

    protected UnifyAnimationComp Animation => Owner.UnifyAnimationComp;

    public override void OnEnter() => left = float.PositiveInfinity;

    public override void OnUpdate(float deltaTime)
    {
        left -= deltaTime;
        if (left <= 0)
            End();
    }

    protected PlayState? PlayOnce(Key key) => Await(Animation.Play(key, AnimLayers.Base));

    protected PlayState? PlayOnce(string path) => Await(Rewind(Animation.PlayWithAssetPath(path, AnimLayers.Base)));

    /// What comes after it.
    protected virtual void End() => Fsm.ChangeState<HumanMoveSubState>();

    protected void EndIn(float seconds) => left = seconds;

    static PlayState? Rewind(PlayState? state)
    {
        state?.NormalizedTime = 0;
        return state;
    }

    PlayState? Await(PlayState? state)
    {
        left = state is { Length: > 0, Speed: not 0 } ? state.Length / MathF.Abs(state.Speed) : Missing;
        return state;
    }
}
