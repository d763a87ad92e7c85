using System.Numerics;

namespace Veyra.Stage.Streaming;

/// Something that stops bodies.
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

    /// The axis of a capsule: 0 to 2 for x, y, z.
    public int direction;

    /// Squared radius of a ball around it.
    public float maxRadiusSqr;

    /// Of a thing that can be taken out, its number; 0 for all else.
    public int number;
}
