using Engine.Physics;

namespace Veyra.World.Cameras;

/// What the cameras need of a vehicle.
public interface IFilmedVehicle
{
    Transform Transform { get; }

    /// Its row in the table VehicleBase.
    int ConfigId { get; }

    /// As its speedometer shows it.
    float Speed { get; }

    /// Metres a second.
    Vector3 Velocity { get; }

    bool IsForwardMove { get; }

    /// Degrees, of the part that turns with the wheel.
    float Yaw { get; }

    /// Nothing in here hides the player from the camera.
    BoxCollider? CoverCollider { get; }
}
