using Engine.Drawing;

namespace Veyra.Base.Framework;

/// <summary>A search in an octree. The same test is used for nodes and for their items.</summary>
interface IOctreeQuery<T>
{
    bool IsOver { get; }

    bool Touches(in Bounds box);

    void Take(T item);
}
