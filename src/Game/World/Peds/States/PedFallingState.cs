using Key = Veyra.Config.ConfigEnum.TransitionKey;

namespace Veyra.World.Peds;

/// In the air without having jumped.
public class PedFallingState : PedStateBase
{
    public override bool IsOnGround => false;

    public override void OnEnter() => Animation.Play(Key.Falling);
}
