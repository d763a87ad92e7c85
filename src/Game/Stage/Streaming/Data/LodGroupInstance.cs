using System.Numerics;
using Engine.Drawing;

namespace Veyra.Stage.Streaming;

/// <summary>An object with its levels of detail, beginning with the most detailed one.</summary>
public sealed class LodGroupInstance
{
    public LodContentInstance[] lods = [];

    /// <summary>Bounds in world space.</summary>
    public Bounds bounds;

    public Matrix4x4 matrix;

    /// <summary>Number of the removable object to which this belongs, or 0.</summary>
    public int number;
}
