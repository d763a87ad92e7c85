using System.Numerics;
using Engine.Drawing;

namespace Veyra.Base.Framework;

/// <summary>Base class of the octrees of points and of boxes. The root grows to include all added objects, and shrinks again.</summary>
public abstract class Octree<T>
{
    const int MaxGrowth = 20;

    readonly float initialSize;
    OctreeNode<T> root;

    private protected Octree(float initialWorldSize, Vector3 initialWorldPos, float minNodeSize, float looseness)
    {
        if (initialWorldSize < minNodeSize)
        {
            Log.Warning($"Minimum node size must be at least as big as the initial world size. "
                + $"Was: {minNodeSize} Adjusted to: {initialWorldSize}");
            minNodeSize = initialWorldSize;
        }
        initialSize = initialWorldSize;
        root = new OctreeNode<T>(initialWorldPos, initialWorldSize, minNodeSize, Math.Clamp(looseness, 1, 2));
    }

    public int Count { get; private set; }

    /// <summary>Draws the nodes for one frame, from blue at the root to red at the deepest level.</summary>
    public void DrawAllBounds() => root.DrawBounds(0);

    /// <summary>Draws the stored objects for one frame.</summary>
    public void DrawAllObjects() => root.DrawItems();

    private protected Bounds RootBounds => root.Reach;

    private protected bool AddBox(T obj, Bounds box)
    {
        for (var attempt = 0; attempt <= MaxGrowth; attempt++)
        {
            if (root.Add(obj, box))
            {
                Count++;
                return true;
            }
            root = root.Grown(box.Center - root.Center);
        }
        Log.Error($"Aborted Add operation as it seemed to be going on forever ({MaxGrowth}) attempts at growing the octree.");
        return false;
    }

    private protected bool RemoveBox(T obj, Bounds? box, out Bounds stored)
    {
        if (!root.Remove(obj, box, out stored))
            return false;
        Count--;
        root = root.Shrunk(initialSize);
        return true;
    }

    private protected void Visit<TQuery>(ref TQuery query) where TQuery : struct, IOctreeQuery<T> => root.Visit(ref query);
}
