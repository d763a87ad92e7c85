namespace Veyra.World.Vehicles;

/// <summary>Detects whether a vehicle has overturned.</summary>
public sealed class VehiclePhysicDampComp : VehicleComp
{
    /// <summary>Angle in degrees between the vehicle and the ground from which the vehicle counts as overturned.</summary>
    const float TurnedOver = 80;

    public bool IsVehicleTurnOver()
    {
        var engine = OwnerVehicle.VehicleEngineComp;
        return OwnerVehicle.Driver != null && !engine.IsALLWheelGrounded()
            && Vector3.Dot(OwnerVehicle.Transform.Up, Vector3.Normalize(engine.GetAverageWheelGroundedUpDirection()))
                < MathF.Cos(float.DegreesToRadians(TurnedOver));
    }
}
