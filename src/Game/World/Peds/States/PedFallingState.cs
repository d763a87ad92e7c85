using Key = Veyra.Config.ConfigEnum.TransitionKey;

namespace Veyra.World.Peds;

/// <summary>Another player falls without having jumped.</summary>
public class PedFallingState : PedStateBase
{
    public override bool IsOnGround => false;

    public override void OnEnter() => Animation.Play(Key.Falling);
}
