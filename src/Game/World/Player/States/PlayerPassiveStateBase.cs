namespace Veyra.World.Player;

/// Something that is done to the player. Meanwhile he doesn't steer, and others aren't told of it by him.
public abstract class PlayerPassiveStateBase : PlayerStateBase
{
    public override bool IsPassive() => true;

    public override void OnEnter() => Input.SetPlayerCanInput(false);

    public override void OnExit()
    {
        base.OnExit();
        Input.SetPlayerCanInput(true);
    }
}
