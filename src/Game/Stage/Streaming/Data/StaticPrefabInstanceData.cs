using System.Numerics;

namespace Veyra.Stage.Streaming;

public sealed class StaticPrefabInstanceData
{
    /// Below the scene's folder of templates.
    public string path = "";

    public Matrix4x4 matrix;
}
