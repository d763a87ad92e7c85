namespace Veyra.World.Player;

/// He doesn't wait for the driver to stop.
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
