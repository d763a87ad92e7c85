using System.Numerics;
using Engine.Drawing;

namespace Veyra.Stage.Streaming;

/// <summary>A batch: all instances with the same mesh and materials, stored without gaps.</summary>
public sealed class EntityInstancingData
{
    const int MostKept = 64;

    public long gpuInstanceId;
    public Matrix4x4[] matrixs = new Matrix4x4[4];
    public long[] instanceIds = new long[4];

    /// <summary>A value of <see cref="ShadowType"/>, taken from the instance that was registered last.</summary>
    public int shadowTags;

    public int totalCount;

    /// <summary>Minimum number of instances that are drawn as a batch.</summary>
    public int minInstancingCount;

    /// <summary>The mesh, or null if it isn't loaded yet or can't be loaded.</summary>
    public Mesh? mesh { get; internal set; }

    public Material[] materials { get; internal set; } = [];

    internal WrapData<Mesh>? meshWrap;
    internal WrapData<Material>[] materialWrap = [];
    internal bool IsLoaded;

    /// <summary>Number of instances with light maps of their own. They prevent drawing the instances as a batch.</summary>
    internal int lightMapCount;

    /// <summary>
    /// Raised before the last instance moves to a free index. The arguments are the batch ID, the old index and the new index.
    /// </summary>
    public event Action<long, int, int>? instanceIdChangedHandler;

    /// <summary>Raised before each part of the mesh is drawn for all instances.</summary>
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

    /// <summary>Removes an instance. The last one moves to its index.</summary>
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

    /// <summary>
    /// Resets the batch for reuse. Large arrays are replaced, because otherwise all pooled batches would grow to the largest size over
    /// time.
    /// </summary>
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
