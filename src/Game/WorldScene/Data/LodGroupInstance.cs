using System.Numerics;
using Engine.Drawing;

namespace Veyra.WorldScene;

/// A thing in its levels of detail, the finest first.
public sealed class LodGroupInstance
{
    public LodContentInstance[] lods = [];

    /// In the world.
    public Bounds bounds;

    public Matrix4x4 matrix;
}
