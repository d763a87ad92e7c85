namespace Veyra.World.Vehicles;

/// <summary>Implemented by vehicles that react when characters take or leave a seat.</summary>
public interface IVehicleControlInteractExtend
{
    void EnterTheVehicle(Controller driver, int seatIndex);

    /// <summary>Called when the driver is about to get out. Stops the vehicle.</summary>
    void DriverDontControlAnymore(int seatIndex);

    /// <summary>Called when the driver wanted to get out but stays.</summary>
    void DriverContinueControl(int seatIndex);

    void ExitTheVehicle(int seatIndex);

    /// <summary>Lets boxes below the wheels carry the vehicle.</summary>
    void TurnOnWheelSupport();

    void TurnOffWheelSupport();
}
