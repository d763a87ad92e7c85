using System.Numerics;

namespace Veyra.Stage.Streaming;

public sealed class PrefabInstance
{
    public long instanceId;
    public Matrix4x4 matrix;

    /// <summary>Full address of the template.</summary>
    public string prefabGUID = "";
}
