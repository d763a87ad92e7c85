namespace Veyra.World.Player;

/// <summary>The passenger gets out without waiting for the vehicle to stop.</summary>
public sealed class PassengerGetOffCarState : GetOffStateBase
{
    public override void OnEnter()
    {
        base.OnEnter();
        if (States.CurrentState != this)
            return;
        FilmGettingOff();
        if (!TryGetOut())
            States.ChangeState<PassengerCarState>();
    }
}
