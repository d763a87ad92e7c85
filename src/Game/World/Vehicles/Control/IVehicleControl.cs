namespace Veyra.World.Vehicles;

/// <summary>Simulates one type of vehicle.</summary>
public interface IVehicleControl
{
    void Init(VehicleEngineComp owner);

    /// <summary>Called in each physics step in which this client moves the vehicle.</summary>
    void OnFixedUpdate();

    void OnUpdate(float deltaTime);

    void OnVehicleDestroyed();

    void OnClear();

    bool IsALLWheelGrounded();

    bool IsAllWheelUnGrounded();

    bool IsAleastOneWheelGrounded();

    bool IsForwardMove();

    /// <summary>Returns the vehicle's width, and the distance between its front and rear wheels, in metres.</summary>
    Vector2 GetVehicleSize();

    Vector3 GetAverageWheelGroundedUpDirection();

    /// <summary>Returns the transform that leans and turns with the vehicle.</summary>
    Transform GetVehicleRotator();
}
