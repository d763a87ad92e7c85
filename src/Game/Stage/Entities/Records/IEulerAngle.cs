namespace Veyra.World.Entities;

public interface IEulerAngle
{
    Vector3 EulerAngle { get; }
}
