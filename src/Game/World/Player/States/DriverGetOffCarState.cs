namespace Veyra.World.Player;

/// <summary>The driver lets the vehicle slow down, then gets out.</summary>
public sealed class DriverGetOffCarState : GetOffStateBase
{
    /// <summary>Speed in kilometres per hour to which the vehicle has to slow down before the driver gets out.</summary>
    const float Slow = 3;

    /// <summary>Seconds after which the driver gets out at any speed.</summary>
    const float LongestStop = 5;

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
