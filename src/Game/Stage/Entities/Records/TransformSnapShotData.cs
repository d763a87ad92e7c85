namespace Veyra.Stage.Entities;

public partial class TransformSnapShotData : IPosition, IEulerAngle
{
    /// <summary>The scale is always 1, because the server doesn't scale entities.</summary>
    public Vector3 Scale => Vector3.One;
}
