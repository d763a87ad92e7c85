using System.Numerics;
using Engine.Drawing;

namespace Veyra.Base.Framework;

/// <summary>
/// A cube of an octree that is split into eight children once it holds more than eight items. Its bounds are enlarged by the looseness, so
/// that items on the border of two children still fit into one. Items that fit no child stay in the parent.
/// </summary>
sealed class OctreeNode<T>(Vector3 center, float side, float minSide, float looseness)
{
    const int Capacity = 8;

    /// <summary>Radius in metres of the ball that shows a point in debug drawings.</summary>
    const float PointRadius = 0.05f;

    readonly List<(T Item, Bounds Box)> items = [];
    OctreeNode<T>[]? children;

    public Vector3 Center => center;

    public float Side => side;

    public Bounds Reach { get; } = Bounds.Around(center, new Vector3(side * looseness));

    public bool IsEmpty => !HoldsAny;

    bool HoldsAny => items.Count > 0 || children?.Any(child => child.HoldsAny) == true;

    public bool Add(T item, Bounds box)
    {
        if (!Encloses(box))
            return false;
        Sink(item, box);
        return true;
    }

    /// <summary>Removes an item. With its box, only the matching nodes are searched; without it, all of them.</summary>
    public bool Remove(T item, Bounds? box, out Bounds stored)
    {
        stored = default;
        for (var i = 0; i < items.Count; i++)
            if (EqualityComparer<T>.Default.Equals(items[i].Item, item))
            {
                stored = items[i].Box;
                items.RemoveAt(i);
                return true;
            }
        if (children == null)
            return false;
        if (box is { } known)
        {
            if (!children[ChildAt(known.Center)].Remove(item, box, out stored))
                return false;
        }
        else if (!RemoveAnywhere(item, out stored))
            return false;
        Merge();
        return true;
    }

    public void Visit<TQuery>(ref TQuery query) where TQuery : struct, IOctreeQuery<T>
    {
        if (!query.Touches(Reach))
            return;
        foreach (var (item, box) in items)
            if (!query.IsOver && query.Touches(box))
                query.Take(item);
        if (children == null)
            return;
        foreach (var child in children)
            if (!query.IsOver)
                child.Visit(ref query);
    }

    /// <summary>Returns a node of twice the size that extends in the given direction and contains this node as a child.</summary>
    public OctreeNode<T> Grown(Vector3 direction)
    {
        var shift = new Vector3(direction.X >= 0 ? side : -side, direction.Y >= 0 ? side : -side, direction.Z >= 0 ? side : -side) / 2;
        var root = new OctreeNode<T>(center + shift, side * 2, minSide, looseness);
        if (!HoldsAny)
            return root;
        root.Split();
        root.children![root.ChildAt(center)] = this;
        return root;
    }

    /// <summary>Returns the only child that holds anything, if it isn't smaller than the given size. Otherwise returns this node.</summary>
    public OctreeNode<T> Shrunk(float smallest)
    {
        if (side < 2 * smallest || items.Count > 0 || children == null)
            return this;
        var holding = children.Where(child => child.HoldsAny).ToList();
        return holding.Count == 1 ? holding[0] : this;
    }

    public void DrawBounds(int depth)
    {
        var share = Math.Min(depth / 7f, 1);
        DebugLines.DrawBox(Reach, new Color32((byte)(255 * share), 0, (byte)(255 * (1 - share))));
        foreach (var child in children ?? [])
            child.DrawBounds(depth + 1);
    }

    public void DrawItems()
    {
        var share = Math.Min(side / 20, 1);
        var color = new Color32(0, (byte)(255 * (1 - share)), (byte)(255 * share), 64);
        foreach (var (_, box) in items)
            if (box.Size == Vector3.Zero)
                DebugLines.DrawSphere(box.Center, PointRadius, color);
            else
                DebugLines.DrawBox(box, color);
        foreach (var child in children ?? [])
            child.DrawItems();
    }

    bool Encloses(Bounds box) => Reach.Contains(box.Min) && Reach.Contains(box.Max);

    void Sink(T item, Bounds box)
    {
        if (children == null)
        {
            if (items.Count < Capacity || side / 2 < minSide)
            {
                items.Add((item, box));
                return;
            }
            Split();
            var parted = items.ToArray();
            items.Clear();
            foreach (var (old, place) in parted)
                Sink(old, place);
        }
        var child = children![ChildAt(box.Center)];
        if (child.Encloses(box))
            child.Sink(item, box);
        else
            items.Add((item, box));
    }

    bool RemoveAnywhere(T item, out Bounds stored)
    {
        foreach (var child in children!)
            if (child.Remove(item, null, out stored))
                return true;
        stored = default;
        return false;
    }

    void Merge()
    {
        if (children!.Any(child => child.children != null) || items.Count + children!.Sum(child => child.items.Count) > Capacity)
            return;
        foreach (var child in children!)
            items.AddRange(child.items);
        children = null;
    }

    void Split()
    {
        children = new OctreeNode<T>[8];
        for (var i = 0; i < 8; i++)
        {
            var towards = new Vector3((i & 1) == 0 ? -1 : 1, (i & 4) == 0 ? 1 : -1, (i & 2) == 0 ? -1 : 1);
            children[i] = new OctreeNode<T>(center + towards * side / 4, side / 2, minSide, looseness);
        }
    }

    int ChildAt(Vector3 point) => (point.X > center.X ? 1 : 0) + (point.Z > center.Z ? 2 : 0) + (point.Y < center.Y ? 4 : 0);
}
