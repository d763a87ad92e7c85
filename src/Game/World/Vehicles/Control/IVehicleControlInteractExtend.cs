namespace Veyra.World.Vehicles;

/// What a vehicle does when somebody takes or leaves a seat.
public interface IVehicleControlInteractExtend
{
    void EnterTheVehicle(Controller driver, int seatIndex);

    /// He is about to get off.
    void DriverDontControlAnymore(int seatIndex);

    /// He stays after all.
    void DriverContinueControl(int seatIndex);

    void ExitTheVehicle(int seatIndex);

    /// Boxes below the wheels carry it.
    void TurnOnWheelSupport();

    void TurnOffWheelSupport();
}
