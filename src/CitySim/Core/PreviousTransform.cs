namespace CitySim.Core;

/// <summary>
/// Place of an entity before the last physics step. It is drawn at a place interpolated between this one and the current one.
/// </summary>
public struct PreviousTransform(Vector3 position, Quaternion rotation) : IComponent
{
    public Vector3 Position = position;
    public Quaternion Rotation = rotation;
}
