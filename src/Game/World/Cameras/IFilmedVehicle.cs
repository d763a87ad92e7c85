using Engine.Physics;

namespace Veyra.World.Cameras;

/// <summary>A vehicle, as far as the cameras need it.</summary>
public interface IFilmedVehicle
{
    Transform Transform { get; }

    /// <summary>Row of the table VehicleBase.</summary>
    int ConfigId { get; }

    /// <summary>Speed in kilometres per hour.</summary>
    float Speed { get; }

    /// <summary>Velocity in metres per second.</summary>
    Vector3 Velocity { get; }

    bool IsForwardMove { get; }

    /// <summary>Heading of the vehicle's body in degrees.</summary>
    float Yaw { get; }

    /// <summary>Obstacles inside this box don't block the camera.</summary>
    BoxCollider? CoverCollider { get; }
}
