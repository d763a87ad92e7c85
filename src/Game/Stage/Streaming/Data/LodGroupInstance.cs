using System.Numerics;
using Engine.Drawing;

namespace Veyra.Stage.Streaming;

/// A thing in its levels of detail, the finest first.
public sealed class LodGroupInstance
{
    public LodContentInstance[] lods = [];

    /// In the world.
    public Bounds bounds;

    public Matrix4x4 matrix;

    /// Of a thing that can be taken out, its number; 0 for all else.
    public int number;
}
