using System.Numerics;

namespace Veyra.Stage.Streaming;

/// <summary>A mesh that is placed in the world.</summary>
public sealed class EntityInstance
{
    public long instanceId;
    public Matrix4x4 matrix;
    public string meshGUID = "";

    /// <summary>ID of the batch. Instances with the same ID have the same mesh and materials and are drawn together.</summary>
    public long gpuInstanceId;

    /// <summary>Names of the materials, one for each part of the mesh.</summary>
    public string[] materialGUID = [];

    public bool defaultMaterial;
    public LightMapInfo? lightMapInfo;

    /// <summary>A value of <see cref="ShadowType"/>. Only BySelf casts a shadow.</summary>
    public int shadowTag;
}
