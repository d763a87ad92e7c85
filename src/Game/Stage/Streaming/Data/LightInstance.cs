using System.Numerics;
using Engine.Drawing;

namespace Veyra.Stage.Streaming;

public sealed class LightInstance
{
    public long instanceId;
    public Matrix4x4 matrix;
    public int layer;
    public string tag = "";
    public LightType lightType;
    public Color32 color;
    public float intensity;
    public float range;
    public LightShadows shadows;
    public float colorTemperature;
    public float shadowBias;
    public float shadowRadius;

    /// <summary>Number of the removable object to which this belongs, or 0.</summary>
    public int number;
}
