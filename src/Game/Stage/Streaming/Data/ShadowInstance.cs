using System.Numerics;
using Engine.Drawing;

namespace Veyra.Stage.Streaming;

/// <summary>An invisible object that casts a shadow.</summary>
public sealed class ShadowInstance
{
    public long instanceId;
    public Matrix4x4 matrix;
    public string meshGUID = "";
    public ShadowType type;
    public float radius;
    public float height;
    public int layer;
    public string tag = "";
    public Vector3 center;
    public Vector3 size;
    public int direction;
    public float maxRadiusSqr;

    /// <summary>Number of the removable object to which this belongs, or 0.</summary>
    public int number;

    public Material? material;
}
