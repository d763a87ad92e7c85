using System.Numerics;
using Engine.Drawing;

namespace Veyra.Stage.Streaming;

/// <summary>An instance that is created at runtime.</summary>
public sealed class EntityDirectInstance
{
    public long instanceId;
    public Matrix4x4 matrix;
    public required Mesh mesh;
    public required Material[] materials;

    /// <summary>Minimum number of instances with this mesh and these materials that are drawn as a batch.</summary>
    public int minInstancingCount;

    /// <summary>
    /// ID of the batch, which depends on the mesh and the materials. It is negative and therefore differs from those of placed meshes.
    /// </summary>
    internal long BatchId
    {
        get
        {
            var hash = new HashCode();
            foreach (var material in materials)
                hash.Add(material);
            return long.MinValue | (long)(mesh.GetHashCode() & 0x7FFFFFFF) << 32 | (uint)hash.ToHashCode();
        }
    }
}
