namespace Veyra.World.Player;

/// <summary>Base of states that another character causes. Input is disabled, and this client doesn't report the state.</summary>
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
