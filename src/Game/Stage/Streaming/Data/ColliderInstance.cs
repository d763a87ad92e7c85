using System.Numerics;

namespace Veyra.Stage.Streaming;

/// <summary>A collider in the world.</summary>
public sealed class ColliderInstance
{
    public long instanceId;
    public Matrix4x4 matrix;
    public string meshGUID = "";
    public ColliderType type;
    public float radius;
    public float height;
    public int layer;
    public string tag = "";
    public Vector3 center;
    public Vector3 size;

    /// <summary>Axis of a capsule: 0 for x, 1 for y, 2 for z.</summary>
    public int direction;

    /// <summary>Square of the radius of the collider's bounding sphere.</summary>
    public float maxRadiusSqr;

    /// <summary>Number of the removable object to which this belongs, or 0.</summary>
    public int number;
}
