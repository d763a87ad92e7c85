using Engine.Drawing;

namespace Veyra.Base.Framework;

/// What is asked of an octree. The same test holds for nodes and for what they hold.
interface IOctreeQuery<T>
{
    bool IsOver { get; }

    bool Touches(in Bounds box);

    void Take(T item);
}
