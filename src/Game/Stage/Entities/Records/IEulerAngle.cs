/*
 * Lets callers read Euler angles from NetObjectData and TransformSnapShotData alike.
 */
namespace Veyra.Stage.Entities;

public interface IEulerAngle
{
    Vector3 EulerAngle { get; }
}
