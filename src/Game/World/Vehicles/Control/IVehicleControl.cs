namespace Veyra.World.Vehicles;

/// How one type of vehicle drives, floats or flies.
public interface IVehicleControl
{
    void Init(VehicleEngineComp owner);

    /// In each physics step in which this client moves the vehicle.
    void OnFixedUpdate();

    void OnUpdate(float deltaTime);

    void OnVehicleDestroyed();

    void OnClear();

    bool IsALLWheelGrounded();

    bool IsAllWheelUnGrounded();

    bool IsAleastOneWheelGrounded();

    bool IsForwardMove();

    /// Metres: its width, and the length from the front wheels to the rear ones.
    Vector2 GetVehicleSize();

    Vector3 GetAverageWheelGroundedUpDirection();

    /// What leans and turns with the vehicle.
    Transform GetVehicleRotator();
}
