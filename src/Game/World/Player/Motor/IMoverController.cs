using System.Numerics;

namespace Veyra.World.Player;

/// Says where a moving platform shall be after the next step.
public interface IMoverController
{
    void UpdateMovement(out Vector3 goalPosition, out Quaternion goalRotation, float deltaTime);
}
