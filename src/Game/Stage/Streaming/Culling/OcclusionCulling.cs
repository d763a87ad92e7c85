using Engine.Drawing;
using Engine.Physics;

namespace Veyra.Stage.Streaming;

/// <summary>
/// Notifies the owners of boxes when solid objects hide them, using rays from the camera. Switched off by default, because the renderer has
/// an occlusion test of its own.
/// </summary>
public static class OcclusionCulling
{
    /// <summary>
    /// Factor for the distance of the tested corners from the centre. They lie slightly outside, so that an object doesn't hide itself.
    /// </summary>
    const float Reach = 1.08f;

    static readonly OccluderSettings settings = new();
    static readonly List<CullingData> cullingDatas = [];
    static Camera? camera;

    public static bool IsOpen => StreamingSceneManager.isOpenOcclusionCulling;

    public static void Initialize(Camera camera) => OcclusionCulling.camera = camera;

    public static void Register(CullingData data) => cullingDatas.Add(data);

    public static void UnRegister(CullingData data)
    {
        if (cullingDatas.Count > 0)
            cullingDatas.Remove(data);
    }

    public static void Update()
    {
        if (!IsOpen || OcclusionCulling.camera.Alive() is not { } camera)
            return;
        var eye = camera.Transform.Position;
        var rays = 0;
        foreach (var data in cullingDatas)
        {
            rays += settings.samplePoints;
            data.occlusionHandler?.Invoke(data.isOccluded = rays > settings.mostRays || IsSeen(eye, data.bounds));
        }
    }

    public static void OnDrawGizmos()
    {
        if (IsOpen)
            foreach (var data in cullingDatas)
                data.Draw(data.isOccluded);
    }

    public static void Dispose() => cullingDatas.Clear();

    static bool IsSeen(Vector3 eye, Bounds box)
    {
        var half = box.Size / 2 * Reach;
        var own = MathF.Max(half.Y, 2);
        var hidden = 0;
        for (var i = 0; i < settings.samplePoints; i++)
        {
            var corner = i - 1;
            var point = box.Center + (i == 0 ? Vector3.Zero
                : half * new Vector3((corner & 4) == 0 ? -1 : 1, (corner & 2) == 0 ? -1 : 1, (corner & 1) == 0 ? -1 : 1));
            // A hit close to the point belongs to the object itself.
            if (PhysicsWorld.Ray(eye, point - eye, out var hit, Vector3.Distance(eye, point), settings.occluderLayers)
                && Vector3.DistanceSquared(hit.Point, point) > own * own)
                hidden++;
        }
        return hidden < settings.samplePoints * settings.occlusionThreshold;
    }
}
