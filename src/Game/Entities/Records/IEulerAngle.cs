/*
 * Lets a reader get an Euler angle without knowing its owner.
 */
namespace Veyra.Gameplay.Modules.BigWorld;

public interface IEulerAngle
{
    Vector3 EulerAngle { get; }
}
