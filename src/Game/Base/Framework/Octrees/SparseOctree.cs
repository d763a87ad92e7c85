using System.Numerics;
using Engine.Drawing;

namespace Veyra.Base.Framework;

/// <summary>Finds points in an unlimited world. Only chunks that contain something exist. Main thread only.</summary>
public sealed class SparseOctree(int chunkSize = 128)
{
    /// <summary>Minimum size of a node in metres. Many items at the same position stay together in such a node.</summary>
    const float SmallestNode = 0.25f;

    readonly Dictionary<(int X, int Y, int Z), OctreeNode<IOctreeItem>> chunks = [];
    readonly Dictionary<IOctreeItem, Vector3> places = [];
    readonly List<IOctreeItem> queryList = [];

    public void AddItem(IOctreeItem item)
    {
        var place = item.GetPosition();
        places.Add(item, place);
        var key = GetChunkPos(place);
        if (!chunks.TryGetValue(key, out var chunk))
        {
            var corner = new Vector3(key.X, key.Y, key.Z) * chunkSize;
            chunks[key] = chunk =
                new OctreeNode<IOctreeItem>(corner + new Vector3(chunkSize / 2f), chunkSize, SmallestNode, looseness: 1.001f);
        }
        chunk.Add(item, new Bounds(place, place));
    }

    public void RemoveItem(IOctreeItem item)
    {
        if (!places.Remove(item, out var place))
            return;
        var key = GetChunkPos(place);
        chunks[key].Remove(item, new Bounds(place, place), out _);
        if (chunks[key].IsEmpty)
            chunks.Remove(key);
    }

    /// <summary>Updates the position of an item that has moved.</summary>
    public void UpdatePosition(IOctreeItem item)
    {
        if (!places.TryGetValue(item, out var place) || place == item.GetPosition())
            return;
        RemoveItem(item);
        AddItem(item);
    }

    /// <summary>Returns all items in the box. The list is reused by the next query.</summary>
    public List<IOctreeItem> QueryAll(Bounds box)
    {
        queryList.Clear();
        IterRange(box, Collect);
        return queryList;
    }

    public List<IOctreeItem> QueryAll(Vector3 center, float radius)
    {
        queryList.Clear();
        IterRange(center, radius, Collect);
        return queryList;
    }

    /// <summary>Calls the callback for each item in the box, until it returns false.</summary>
    public void IterRange(Bounds box, Func<IOctreeItem, bool> callback)
    {
        var query = new VisitQuery(box, box.Center, float.MaxValue, callback);
        Visit(box, ref query);
    }

    public void IterRange(Vector3 center, float radius, Func<IOctreeItem, bool> callback)
    {
        var box = Bounds.Around(center, new Vector3(radius * 2));
        var query = new VisitQuery(box, center, radius, callback);
        Visit(box, ref query);
    }

    public (int X, int Y, int Z) GetChunkPos(Vector3 position) =>
        ((int)MathF.Floor(position.X / chunkSize), (int)MathF.Floor(position.Y / chunkSize), (int)MathF.Floor(position.Z / chunkSize));

    bool Collect(IOctreeItem item)
    {
        queryList.Add(item);
        return true;
    }

    void Visit(Bounds box, ref VisitQuery query)
    {
        var from = GetChunkPos(box.Min);
        var to = GetChunkPos(box.Max);
        for (var x = from.X; x <= to.X; x++)
            for (var y = from.Y; y <= to.Y; y++)
                for (var z = from.Z; z <= to.Z && !query.IsOver; z++)
                    if (chunks.TryGetValue((x, y, z), out var chunk))
                        chunk.Visit(ref query);
    }

    struct VisitQuery(Bounds wanted, Vector3 center, float radius, Func<IOctreeItem, bool> callback) : IOctreeQuery<IOctreeItem>
    {
        public bool IsOver { get; private set; }

        public readonly bool Touches(in Bounds box) =>
            box.Touches(wanted) && Vector3.DistanceSquared(center, Vector3.Clamp(center, box.Min, box.Max)) <= radius * radius;

        public void Take(IOctreeItem item) => IsOver = !callback(item);
    }
}
