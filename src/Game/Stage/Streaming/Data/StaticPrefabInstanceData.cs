using System.Numerics;

namespace Veyra.Stage.Streaming;

public sealed class StaticPrefabInstanceData
{
    /// <summary>Path of the template, relative to the scene's folder of templates.</summary>
    public string path = "";

    public Matrix4x4 matrix;
}
