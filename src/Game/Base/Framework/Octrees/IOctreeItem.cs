/*
 * Supplies the position under which SparseOctree files an item until UpdatePosition is called.
 */
using System.Numerics;

namespace Veyra.Base.Framework;

public interface IOctreeItem
{
    Vector3 GetPosition();
}
