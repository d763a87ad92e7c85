namespace Veyra.World.Player;

/// He lets the vehicle roll out first.
public sealed class DriverGetOffCarState : GetOffStateBase
{
    /// Kilometres an hour at which he gets off, and seconds after which he does so at any speed.
    const float Slow = 3, LongestStop = 5;

    float time;
    bool isStopped;

    public override void OnEnter()
    {
        time = 0;
        isStopped = false;
        base.OnEnter();
        if (States.CurrentState != this)
            return;
        Car!.VehicleEngineComp.DriverDontControlAnymore(SeatIndex);
        FilmGettingOff();
    }

    public override void OnUpdate(float deltaTime)
    {
        base.OnUpdate(deltaTime);
        time += deltaTime;
        if (isStopped || Car.Alive() is not { } car || Math.Abs(car.speed) > Slow && time < LongestStop)
            return;
        isStopped = true;
        if (TryGetOut())
            return;
        EventManager.SendEvent(DrivingEvents.CannotGetOff);
        States.ChangeState<DrivingCarState>();
    }
}
