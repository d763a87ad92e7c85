namespace CitySim.Core;

/// Where something was before the last physics step. It is drawn between there and where it is, as the player is.
public struct PreviousTransform(Vector3 position, Quaternion rotation) : IComponent
{
    public Vector3 Position = position;
    public Quaternion Rotation = rotation;
}
