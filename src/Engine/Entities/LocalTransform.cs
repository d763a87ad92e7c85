namespace Engine.Entities;

/// Where an entity is: in the world, or relative to its parent when it has one.
public struct LocalTransform(Vector3 position, Quaternion rotation, float scale = 1) : IComponent
{
    public Vector3 Position = position;
    public Quaternion Rotation = rotation;
    public float Scale = scale;
}
