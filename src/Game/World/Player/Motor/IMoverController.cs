using System.Numerics;

namespace Veyra.World.Player;

/// <summary>Sets the position of a moving platform for each physics step.</summary>
public interface IMoverController
{
    void UpdateMovement(out Vector3 goalPosition, out Quaternion goalRotation, float deltaTime);
}
