/*
 * Tests boxes against the camera's view and calls a box's visibleHandler at its first test, then
 * only when the result changes. Register copies the centre and half size into a list that runs
 * parallel to the list of owners, and a dictionary maps each owner to its index in both. Culling
 * reads only these copies, so changed bounds have no effect until the box is registered again.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using Engine.Drawing;

namespace Veyra.Stage.Streaming;

/// <summary>Notifies the owners of boxes when they enter or leave the camera's view.</summary>
public sealed class ThreadingFrustumCulling : IFrustumCulling
{
    /// <summary>The data needed in each frame, stored separately so that it is contiguous in memory.</summary>
    struct Watched
    {
        internal Vector3 Center, Half;
        internal bool IsVisible, IsKnown;
    }

    readonly List<CullingData> cullingDatas = [];
    readonly List<Watched> watched = [];
    readonly Dictionary<CullingData, int> places = [];
    Camera? camera;

    public void Initialize(Camera camera) => this.camera = camera;

    public void Dispose()
    {
        cullingDatas.Clear();
        watched.Clear();
        places.Clear();
    }

    public void Register(CullingData data)
    {
        if (!places.TryAdd(data, cullingDatas.Count))
            return;
        cullingDatas.Add(data);
        watched.Add(new Watched { Center = data.bounds.Center, Half = data.bounds.Size / 2 });
    }

    /// <summary>Removes a box. The last one moves to its index.</summary>
    public void UnRegister(CullingData data)
    {
        if (!places.Remove(data, out var place))
            return;
        // With boxes A, B and C, removing A moves C to index 0 in both lists and sets its place to
        // 0.
        var last = cullingDatas[^1];
        cullingDatas.RemoveAt(cullingDatas.Count - 1);
        watched[place] = watched[^1];
        watched.RemoveAt(watched.Count - 1);
        // The removed box was the last one. Going on would enter it in the dictionary again.
        if (last == data)
            return;
        cullingDatas[place] = last;
        places[last] = place;
    }

    public void Culling()
    {
        if (this.camera.Alive() is not { } camera)
            return;
        var frustum = camera.Frustum;
        // Replaces the far plane: a point at depth d along the view direction gets the value
        // farDistance - d, so it counts as inside up to farDistance.
        frustum[5] = new Plane(-camera.Transform.Forward, Vector3.Dot(camera.Transform.Forward, camera.Transform.Position)
            + StreamingSceneManager.farDistance);
        // The span lies directly over the list's storage, so no box may be added or removed until
        // the loop ends.
        var boxes = CollectionsMarshal.AsSpan(watched);
        for (var i = 0; i < boxes.Length; i++)
        {
            ref var box = ref boxes[i];
            var isVisible = frustum.Sees(box.Center, box.Half);
            if (box.IsKnown && box.IsVisible == isVisible)
                continue;
            box.IsKnown = true;
            box.IsVisible = cullingDatas[i].isVisible = isVisible;
            cullingDatas[i].visibleHandler?.Invoke(isVisible);
        }
    }

    public void OnDrawGizmos()
    {
        foreach (var data in cullingDatas)
            data.Draw(data.isVisible);
    }
}
