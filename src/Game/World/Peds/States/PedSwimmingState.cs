using Key = Veyra.Config.ConfigEnum.TransitionKey;

namespace Veyra.World.Peds;

/// <summary>Another player swims, with an animation that suits the speed.</summary>
public sealed class PedSwimmingState : PedStateBase
{
    /// <summary>Speed in metres per second below which the player treads water.</summary>
    const float Still = 0.2f;

    /// <summary>Speed in metres per second from which the player swims fast.</summary>
    const float SprintSpeed = 3;

    public override bool IsOnGround => false;

    public override bool LeavesHandsFree => false;

    public override void OnUpdate(float deltaTime) => Animation.Play(Owner.TransformComp.Speed switch
    {
        < Still => Key.SwimmingIdle,
        < SprintSpeed => Key.SwimmingRun,
        _ => Key.SwimmingSprint,
    });
}
