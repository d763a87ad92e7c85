using Engine.Drawing;

namespace Veyra.Stage.Streaming;

/// One culler for the whole scene, called by the name of its class. While it is closed, calls do nothing.
public abstract class FrustumCulling<TSelf>
{
    static IFrustumCulling? frustumCulling;

    public static bool IsOpen { get; private set; }

    /// What is registered stays registered with a new camera.
    public static void Initialize(Camera camera, bool isOpen)
    {
        IsOpen = isOpen;
        if (isOpen)
            (frustumCulling ??= new ThreadingFrustumCulling()).Initialize(camera);
    }

    public static void Register(CullingData data)
    {
        if (IsOpen)
            frustumCulling!.Register(data);
    }

    public static void UnRegister(CullingData data) => frustumCulling?.UnRegister(data);

    public static void Culling()
    {
        if (IsOpen)
            frustumCulling!.Culling();
    }

    public static void OnDrawGizmos()
    {
        if (IsOpen)
            frustumCulling!.OnDrawGizmos();
    }

    public static void Dispose() => frustumCulling?.Dispose();
}
