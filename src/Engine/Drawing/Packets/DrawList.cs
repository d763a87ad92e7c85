using System.Runtime.InteropServices;

namespace Engine.Drawing;

/// <summary>Collects draws in any order, sorts them and writes them into a packet. Equal draws are combined.</summary>
sealed class DrawList
{
    struct Item
    {
        internal Mesh? Mesh;
        internal Material Material;
        internal ValueRange Values;
        internal int Part, First, Count;
    }

    readonly List<Item> items = [];
    readonly List<ulong> keys = [];
    readonly List<int> order = [];
    readonly List<Instance> instances = [];

    internal int Count => items.Count;

    internal void Clear()
    {
        items.Clear();
        keys.Clear();
        order.Clear();
        instances.Clear();
    }

    internal int Add(in Instance instance)
    {
        instances.Add(instance);
        return instances.Count - 1;
    }

    /// <summary>Adds a draw of instances that were added to this list before.</summary>
    internal void Draw(Mesh mesh, int part, Material material, ValueRange values, float distance, int first, int count = 1)
    {
        keys.Add(KeyOf(mesh, part, material, distance));
        order.Add(items.Count);
        items.Add(new Item { Mesh = mesh, Part = part, Material = material, Values = values, First = first, Count = count });
    }

    /// <summary>Adds a draw of a range of the packet's quads.</summary>
    internal void DrawQuads(Material material, float distance, int first, int count)
    {
        keys.Add(KeyOf(null, 0, material, distance));
        order.Add(items.Count);
        items.Add(new Item { Material = material, First = first, Count = count });
    }

    internal void Sort() => CollectionsMarshal.AsSpan(keys).Sort(CollectionsMarshal.AsSpan(order));

    /// <summary>Writes the sorted items from start to end (exclusive). Returns the ranges of opaque and of transparent draws.</summary>
    internal (Range Solid, Range SeenThrough) Write(FramePacket packet, int start, int end)
    {
        var all = CollectionsMarshal.AsSpan(items);
        var source = CollectionsMarshal.AsSpan(instances);
        var firstDraw = packet.Draws.Count;
        var firstSeenThrough = -1;
        for (var i = start; i < end; i++)
        {
            ref var item = ref all[order[i]];
            if (item.Material.Blend != Blend.None && firstSeenThrough < 0)
                firstSeenThrough = packet.Draws.Count;
            if (i == start || !Joins(packet, item))
                packet.Draws.Add(new DrawCall
                {
                    Mesh = item.Mesh,
                    Part = item.Part,
                    Material = packet.Use(item.Material),
                    Values = item.Values,
                    FirstInstance = item.Mesh == null ? item.First : packet.Instances.Count,
                });
            CollectionsMarshal.AsSpan(packet.Draws)[^1].InstanceCount += item.Count;
            if (item.Mesh != null)
                packet.Instances.AddRange(source.Slice(item.First, item.Count));
        }
        var last = packet.Draws.Count;
        if (firstSeenThrough < 0)
            firstSeenThrough = last;
        return (firstDraw..firstSeenThrough, firstSeenThrough..last);
    }

    static bool Joins(FramePacket packet, in Item item)
    {
        ref var last = ref CollectionsMarshal.AsSpan(packet.Draws)[^1];
        return item.Mesh != null && ReferenceEquals(last.Mesh, item.Mesh) && last.Part == item.Part && item.Material.Instancing
            && ReferenceEquals(packet.Materials[last.Material].Material, item.Material)
            && last.Values.IsEmpty && item.Values.IsEmpty;
    }

    /// <summary>
    /// Returns the sort key of a draw. Opaque draws are sorted by material order, roughly from near to far, then by material and mesh.
    /// Transparent draws follow, from far to near.
    /// </summary>
    static ulong KeyOf(Mesh? mesh, int part, Material material, float distance)
    {
        if (material.Blend != Blend.None)
            return 1ul << 63 | ~(ulong)BitConverter.SingleToUInt32Bits(MathF.Max(distance, 0)) & uint.MaxValue;
        var ring = (ulong)Math.Clamp(MathF.Log2(MathF.Max(distance, 1) / 8), 0, 7);
        return (ulong)Math.Clamp(material.Order + 8, 0, 15) << 58 | ring << 55
            | ((ulong)material.Id & 0xFFFF) << 36 | ((ulong)(mesh?.Id ?? 0) & 0xFFFFFFF) << 8 | (uint)part & 0xFF;
    }
}
