/*
 * Tests registered boxes against the frustum of one camera and reports the answer to their owners.
 * Culling walks the list on the calling thread, once per call.
 */
using System.Numerics;
using Engine;
using Engine.Drawing;

namespace Veyra.WorldScene;

/// Tells the owners of boxes whether a camera has them in its view.
public sealed class ThreadingFrustumCulling : IFrustumCulling
{
    readonly List<CullingData> _cullingDatas = [];
    /// <summary>
    /// The place of each box in _cullingDatas. The two must change together, or UnRegister would
    /// remove the wrong box.
    /// </summary>
    readonly Dictionary<CullingData, int> places = [];
    Camera? _camera;

    public void Initialize(Camera camera) => _camera = camera;

    public void Dispose()
    {
        _cullingDatas.Clear();
        places.Clear();
    }

    public void Register(CullingData data)
    {
        if (places.TryAdd(data, _cullingDatas.Count))
            _cullingDatas.Add(data);
    }

    /// The last one takes its place.
    public void UnRegister(CullingData data)
    {
        if (!places.Remove(data, out var place))
            return;
        var last = _cullingDatas[^1];
        _cullingDatas.RemoveAt(_cullingDatas.Count - 1);
        // The removed box was itself the last, so its place no longer exists and nothing has to
        // move.
        if (last == data)
            return;
        _cullingDatas[place] = last;
        places[last] = place;
    }

    public void Culling()
    {
        // Without a living camera no handler is called, and the boxes keep their last answer.
        if (_camera.Alive() is not { } camera)
            return;
        var frustum = camera.Frustum;
        // Ends the view at farDistance. With the camera at z = 10 looking along +z and a distance
        // of 100, the plane gives 110 - z: 0 at z = 110 and negative beyond.
        frustum[5] = new Plane(-camera.Transform.Forward, Vector3.Dot(camera.Transform.Forward, camera.Transform.Position) + StreamingSceneManager.farDistance);
        // A handler must not register or unregister here, because changing a list while it is
        // walked throws.
        foreach (var data in _cullingDatas)
            data.visibleHandler?.Invoke(data.isVisible = frustum.Sees(data.bounds));
    }

    public void OnDrawGizmos()
    {
        foreach (var data in _cullingDatas)
            data.Draw(data.isVisible);
    }
}
