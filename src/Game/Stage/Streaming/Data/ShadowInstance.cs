using System.Numerics;
using Engine.Drawing;

namespace Veyra.Stage.Streaming;

/// Something that only casts a shadow.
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

    /// Of a thing that can be taken out, its number; 0 for all else.
    public int number;
    public Material? material;
}
