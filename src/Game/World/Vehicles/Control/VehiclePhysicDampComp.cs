namespace Veyra.World.Vehicles;

/// Knows whether a vehicle lies on its side or its roof.
public sealed class VehiclePhysicDampComp : VehicleComp
{
    /// Degrees between it and the ground.
    const float TurnedOver = 80;

    public bool IsVehicleTurnOver()
    {
        var engine = OwnerVehicle.VehicleEngineComp;
        return OwnerVehicle.Driver != null && !engine.IsALLWheelGrounded()
            && Vector3.Dot(OwnerVehicle.Transform.Up, Vector3.Normalize(engine.GetAverageWheelGroundedUpDirection()))
                < MathF.Cos(float.DegreesToRadians(TurnedOver));
    }
}
