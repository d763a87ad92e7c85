using Engine.Animation;

namespace Veyra.World.Peds;

/// <summary>Base of states that end after one animation, whatever the other client reports by then.</summary>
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
