namespace Engine.Entities;

/// <summary>Position, rotation and scale of an entity, relative to its parent if it has one, otherwise in world space.</summary>
public struct LocalTransform(Vector3 position, Quaternion rotation, float scale = 1) : IComponent
{
    public Vector3 Position = position;
    public Quaternion Rotation = rotation;
    public float Scale = scale;
}
