using System.Numerics;

namespace Veyra.Stage.Streaming;

/// A mesh that stands somewhere.
public sealed class EntityInstance
{
    public long instanceId;
    public Matrix4x4 matrix;
    public string meshGUID = "";

    /// Instances with the same value share mesh and materials and are drawn together.
    public long gpuInstanceId;

    /// One for each part of the mesh.
    public string[] materialGUID = [];

    public bool defaultMaterial;
    public LightMapInfo? lightMapInfo;

    /// A ShadowType: only BySelf casts a shadow.
    public int shadowTag;
}
