namespace Veyra.Stage.Entities;

public partial class TransformSnapShotData : IPosition, IEulerAngle
{
    /// The server scales nothing.
    public Vector3 Scale => Vector3.One;
}
