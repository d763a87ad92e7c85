using System.Numerics;

namespace Veyra.Runtime.Tavro;

/// Says where a moving platform shall be after the next step.
public interface IMoverController
{
    void UpdateMovement(out Vector3 goalPosition, out Quaternion goalRotation, float deltaTime);
}
