using System.Numerics;
using Engine.Drawing;

namespace Veyra.Stage.Streaming;

/// Something that its owner puts into the world while the game runs.
public sealed class EntityDirectInstance
{
    public long instanceId;
    public Matrix4x4 matrix;
    public required Mesh mesh;
    public required Material[] materials;

    /// From so many on, all with this mesh and these materials are drawn together.
    public int minInstancingCount;

    /// The same for all with the same mesh and materials. Never that of a placed mesh: those count from 1.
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
