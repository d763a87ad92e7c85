using System.Numerics;

namespace Veyra.World.Player;

/// Says in each physics step where a body turns and how it moves. What is left as it was goes on as before.
public interface ICharacterControllable
{
    void UpdateRotation(PlayerMoveComp comp, ref Quaternion rotation, float deltaTime);

    void UpdateVelocity(PlayerMoveComp comp, ref Vector3 velocity, float deltaTime);

    void AfterCharacterUpdate(PlayerMoveComp comp, float deltaTime);
}
