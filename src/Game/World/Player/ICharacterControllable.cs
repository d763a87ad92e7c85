using System.Numerics;

namespace Veyra.World.Player;

/// <summary>Sets the rotation and velocity of a character in each physics step. Unchanged values stay as they are.</summary>
public interface ICharacterControllable
{
    void UpdateRotation(PlayerMoveComp comp, ref Quaternion rotation, float deltaTime);

    void UpdateVelocity(PlayerMoveComp comp, ref Vector3 velocity, float deltaTime);

    void AfterCharacterUpdate(PlayerMoveComp comp, float deltaTime);
}
