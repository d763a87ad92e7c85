using Engine.Animation;

namespace Veyra.World.Peds;

/// A movement that is over when it has played once, whatever his own game says by then.
public abstract class PedOnceState : PedStateBase
{
    PlayState? movement;

    public override void OnUpdate(float deltaTime)
    {
        if (movement is not { NormalizedTime: < 1, IsPlaying: true })
            States.ChangeState<PedMoveState>();
    }

    protected void Begin(PlayState? movement) => this.movement = movement;
}
