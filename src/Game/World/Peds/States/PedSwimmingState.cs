using Key = Veyra.Config.ConfigEnum.TransitionKey;

namespace Veyra.World.Peds;

/// In the water, with strokes for the speed at which he is seen to swim.
public sealed class PedSwimmingState : PedStateBase
{
    /// Metres a second.
    const float Still = 0.2f, SprintSpeed = 3;

    public override bool IsOnGround => false;

    public override bool LeavesHandsFree => false;

    public override void OnUpdate(float deltaTime) => Animation.Play(Owner.TransformComp.Speed switch
    {
        < Still => Key.SwimmingIdle,
        < SprintSpeed => Key.SwimmingRun,
        _ => Key.SwimmingSprint,
    });
}
