using System.Numerics;
using Engine.Drawing;

namespace Veyra.Stage.Streaming;

/// All instances that share mesh and materials, in slots without gaps.
public sealed class EntityInstancingData
{
    const int MostKept = 64;

    public long gpuInstanceId;
    public Matrix4x4[] matrixs = new Matrix4x4[4];
    public long[] instanceIds = new long[4];

    /// A ShadowType: that of the instance registered last.
    public int shadowTags;

    public int totalCount;

    /// From so many on they are drawn together.
    public int minInstancingCount;

    /// Null until it is loaded, and for ever when it can't be.
    public Mesh? mesh { get; internal set; }

    public Material[] materials { get; internal set; } = [];

    internal WrapData<Mesh>? meshWrap;
    internal WrapData<Material>[] materialWrap = [];
    internal bool IsLoaded;

    /// How many have a light map of their own, so that each must be drawn by itself.
    internal int lightMapCount;

    /// The last instance moves from a slot into another that became free: batch, old slot, new slot.
    public event Action<long, int, int>? instanceIdChangedHandler;

    /// Before each part is drawn for all.
    public event Action<EntityInstancingData, int>? instancingDrawingHandler;

    public event Action<long>? instancingFreeHandler;

    internal bool IsDrawnTogether => totalCount >= minInstancingCount && lightMapCount == 0;

    internal int Add(long instanceId, in Matrix4x4 matrix)
    {
        if (totalCount == matrixs.Length)
        {
            Array.Resize(ref matrixs, totalCount * 2);
            Array.Resize(ref instanceIds, totalCount * 2);
        }
        instanceIds[totalCount] = instanceId;
        matrixs[totalCount] = matrix;
        return totalCount++;
    }

    /// The last one takes its place.
    internal void RemoveAt(int slot)
    {
        var last = totalCount - 1;
        instanceIdChangedHandler?.Invoke(gpuInstanceId, last, slot);
        instanceIds[slot] = instanceIds[last];
        matrixs[slot] = matrixs[last];
        instanceIds[last] = 0;
        totalCount--;
    }

    internal void InvokeDrawing(int part) => instancingDrawingHandler?.Invoke(this, part);

    /// The pool keeps no large arrays, or each of its batches would grow to the largest in time.
    internal void Clear()
    {
        if (matrixs.Length > MostKept)
            (matrixs, instanceIds) = (new Matrix4x4[4], new long[4]);
        instancingFreeHandler?.Invoke(gpuInstanceId);
        meshWrap?.RemoveRef();
        foreach (var wrap in materialWrap)
            wrap.RemoveRef();
        gpuInstanceId = 0;
        meshWrap = null;
        mesh = null;
        materialWrap = [];
        materials = [];
        shadowTags = 0;
        totalCount = 0;
        lightMapCount = 0;
        IsLoaded = false;
        instanceIdChangedHandler = null;
        instancingDrawingHandler = null;
        instancingFreeHandler = null;
    }
}
