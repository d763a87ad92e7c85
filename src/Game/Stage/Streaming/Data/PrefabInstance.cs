using System.Numerics;

namespace Veyra.Stage.Streaming;

public sealed class PrefabInstance
{
    public long instanceId;
    public Matrix4x4 matrix;

    /// The template's whole address.
    public string prefabGUID = "";
}
